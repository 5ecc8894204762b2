#pragma once

#include "main/kept_for_company.h"
#include "payroll/kept_rows.h"
#include "payroll/pay_definition_components.h"
#include "payroll/system_fields/parameter_set.h"

// PARAM_PS: the statutory rates and amounts, in sets that follow each other in time. Look-ups send no
// statement and move no table.
class DatedParameters : public virtual PayDefinitionComponents {
public:
    DatedParameters();

    // The column Nazwa on that day, or on the first or last day of that month. Where no set covers the day, a
    // warning says so, which with Cond users can switch off.
    Money PobierzWartParametru(QStringView Nazwa, TDateTime Data);
    Money PobierzWartParametruOd(QStringView Nazwa, int Year, int Month, bool Cond);
    Money PobierzWartParametruDo(QStringView Nazwa, int Year, int Month, bool Cond);
    bool CheckParametryOd(int Year, int Month);
    bool CheckParametryDo(int Year, int Month);
    QString
    PobierzParametr(QStringView nazwa) const; // of the table's current row; "0" when there is none such

    using ParameterSets = std::vector<ParameterSet>;
    std::shared_ptr<const ParameterSets> parameterSets() { return sets.get(); } // in the order of Od
    std::shared_ptr<const ParameterSet> setOn(TDateTime day);                   // by the rule of setInForce

    // The list whose positions are being computed. While there is one, a single message for it tells that
    // sets are missing, however many people and amounts it has.
    int computedList = 0;
    void warnUnlessCovered(TDateTime payment);
    void tellOfMissingSet(const std::function<void()> &tell);

    int activeSetIde(); // which of them is the user's, by his setting or the program's
    // The same, else the last; none in an empty table.
    std::shared_ptr<const ParameterSet> activeParameterSet();
    // The system fields compute with these amounts from now on, and follow later changes of the set.
    void passToFields(const ParameterSet &set);
    const ParameterSet &setInFields() const { return setOfFields; }

    void prepareParameterSets(); // an empty table gets a set for this year
    void storeParameters(int set, const std::vector<std::pair<QString, Money>> &columns);
    // Adds the sets that come with the library and begin after the last one. What is there stays as it is.
    void storeStatutorySets();

    int DefaultActParNum = 0;      // the active set while no setting names one
    bool ParametryVisible = false; // documents take the table's current row instead of the active set

protected:
    void lookForChangedParameters();

private:
    ParameterSets readSets();
    void updateFields();
    void ParametrPolaSysTBeforeOpen();
    void ParametrPolaSysTNewRecord();
    void ParametrPolaSysTAfterPost();
    Money amountOn(QStringView column, TDateTime day, bool conditional);
    bool isCovered(TDateTime day);
    void endSetBefore(int newSet);

    KeptRows<ParameterSets> sets{*ParametrPolaSysT, [this] { return readSets(); }};
    ParameterSet setOfFields;                   // as they got it
    std::shared_ptr<const ParameterSet> latest; // whose amounts go into the set being inserted
    KeptForCompany<int> listToldOf;             // that sets are missing
};
