#pragma once

#include "main/firms/branch_address.h"
#include "main/main_components.h"

enum rrachOps { rrachCIT, rrachVAT, rrachPIT, rrachINNE };

// The libraries of tax offices, of the rates of interest and of the branches of ZUS.
class Offices : public virtual MainComponents {
public:
    Offices();

    QString UrzSkarbTGetRachunek(rrachOps rrachMode) const; // of the office on which UrzSkarbT stands

    // The name for printouts, short or full as the firm's setting says.
    QString GetUSNazwa() const;            // of the current firm's office
    QString KodUSToUS(const QString &kod); // empty for an unknown code

    // On ToPay, due on Termin and paid on Data.
    Money OdsetkiWartosc(Money ToPay, TDateTime Termin, TDateTime Data);

    TDaneZusu OdczytajDaneZusu() const; // of the branch on which tblZusy stands

private:
    void UrzSkarbTCalcFields();
};
