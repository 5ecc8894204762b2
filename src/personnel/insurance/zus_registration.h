#pragma once

#include "personnel/insurance/registration_periods.h"
#include "personnel/personnel_components.h"

// The current employee's documents for the insurer (ZUST), as other rules ask about them and have them made.
class ZusRegistration : public virtual PersonnelComponents {
public:
    // The title, and the kind of document, of the registration in force; empty and -1 for none.
    QString ZUSTGetLKU(TDateTime DataOd, TDateTime DataDo) const;
    int ZUSTGetRKU(TDateTime DataOd, TDateTime DataDo) const;
    // The title in force on the day. Where the contract on which Table stands has another one, the user is
    // told; without ShowKTUMessage the answer then is the title of a concurrence.
    QString ZUSTCheckKU(TDateTime Data, const TDataSet &Table) const;
    // Offers that title to a contract that is being posted.
    void offerRegisteredTitle(const RADOTable &contract, quint16 buttons) const;
    bool ZUSTWasRegistered() const;
    bool CheckZWUA(const QString &KTU, TDateTime Data) const; // there is such a deregistration

    // True when a document was made. One that the contract made earlier moves to the date instead.
    bool ZUSTDoRegister(const QString &KTU, TDateTime Data, int IUmowa, bool Silent, bool ForceKTU);
    bool ZUSTDoRegisterUZ(const QString &KTU, TDateTime Data, int IUmowa, bool Silent, bool ForceKTU);
    bool ZUSTDoUnregister(const QString &KTU, TDateTime Data, int IUmowa, int KodPrzyczynyWyrejestrowania);
    void deleteRegistrationOf(int IUmowa); // the document that an employment contract made

    void ZUSTExported(); // marks the current one

    bool InternalZUSTChange = false;     // a rule is writing the title itself
    bool InternalUmPracaTChange = false; // a rule is changing a document that a contract made: no questions

private:
    std::optional<ZusDocument> inForce(TDateTime from, TDateTime to) const;
    bool registerFor(const QString &contractColumn, int contract, const QString &title, TDateTime date,
                     bool silent, bool force);
    bool needsRegistration(const QString &title, TDateTime date, bool silent, bool force) const;
    bool hasOtherEmploymentOn(TDateTime date) const;
    void changeDocument(const std::function<void()> &assign);
    void addDocument(ZusDocumentKind kind, const QString &title, const std::function<void()> &assign);
};
