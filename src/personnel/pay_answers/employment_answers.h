#pragma once

#include "personnel/pay_answers/kept_for_position.h"
#include "personnel/personnel_components.h"

enum nuOps : int;
enum kuOps { kuBrak, kuNormalne, kuPodwyzszone };       // Koszty_uzyskania
enum gdwOps { gdwRachunek1, gdwRachunek2, gdwGotowka }; // where a fixed part of the pay goes

// What a pay computation asks about the current employment. While the interpreter only prepares its system
// fields, the comp functions read nothing and answer 0.
class EmploymentAnswers : public virtual PersonnelComponents {
public:
    // "Etat", "Etat-licznik" or "Etat-mianownik". With CurrentUmowa the contract becomes the position's.
    Money compEtat(QStringView FieldName, TDateTime DataOd, TDateTime DataDo, bool CurrentUmowa);
    Money comp3Filar() const;
    kuOps compKosztUzysk(); // on the day of payment
    Money compKwStalaRachRoz(gdwOps mode) const;
    QString compGdzieReszta() const; // "1" in place of 0

    // The members of the family who are entitled in the period, and by how much their allowances are lowered.
    // Of several employments only the main one has them.
    int compIloscZasRodz(TDateTime Data1, TDateTime Data2, double &Kwota) const;
    int compIloscZasPiel(TDateTime Data1, TDateTime Data2, double &Kwota) const;
    int compIloscNaMalzonka(TDateTime Data1, TDateTime Data2) const;

    // The title of insurance of the period's latest employment contract, or of its earliest mandate or
    // specific work. Appointments give none.
    QString GetKTU(nuOps mode, TDateTime OdDaty, TDateTime DoDaty, bool Search);

private:
    struct Allowance;
    int countEntitled(const Allowance &allowance, TDateTime from, TDateTime to, double &lowering) const;
    QString titleOfEmploymentContract(TDateTime from, TDateTime to, bool search) const;

    KeptForPosition<std::pair<int, TDateTime>, kuOps> earningCosts; // by employment and day
};
