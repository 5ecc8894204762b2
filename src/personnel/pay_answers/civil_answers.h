#pragma once

#include "personnel/pay_answers/kept_for_position.h"
#include "personnel/personnel_components.h"

// What is asked of a mandate or a contract for a specific work. civil_answers.cpp names the column of each.
enum umzldzOps {
    umzldzKwota,
    umzldzPrawaAutor,
    umzldzKontrMen,
    umzldzNalSklZus,
    umzldzNalKasaChor,
    umzldzDobrowChor,
    umzldzUmWSiedzibie,
    umzldzFunduszPracy,
    umzldzPracownikWlasny,
    umzldzE,
    umzldzR,
    umzldzC,
    umzldzW,
    umzldzFGSP,
    umzldzProgKoszt,
    umzldzStawka,
    umzldzGdzieReszta,
    umzldzFEP,
    umzldzRachunek1,
    umzldzRachunek2,
    umzldzGotowka,
    umzldzStawka2,
    umzldzStawka3,
};

// The civil contract that the position being computed pays: the first of the current employment that is in
// force in the wage period and has an instalment due. Without one the answer is 0, but asking for the amount
// fails.
//
// Asking has effects. The amount binds the instalments to the position, and a NewKwota replaces the amount of
// those that are bound already. On a list that makes its own instalments any question may add one.
class CivilAnswers : public virtual PersonnelComponents {
public:
    // With the setting "ZlecHist" the insurances are those of the days DataWOd to DataWDo.
    Variant compUmZlec(umzldzOps mode, Money NewKwota, TDateTime DataWOd, TDateTime DataWDo);
    Variant compUmDzielo(umzldzOps mode, Money NewKwota);

    void ClearUmZlecBuffer(); // before each position: the answers kept say nothing of whose they are

private:
    struct Contracts;
    struct Choice;
    struct TUmZlecBuffer {
        umzldzOps Ops;
        TDateTime _Od, _Do;
        Variant Result;
    };

    Variant compUmZlecDzielo(RADOTable &MTable, umzldzOps mode, Money NewKwota, TDateTime DataWOd,
                             TDateTime DataWDo);
    Choice choose(RADOTable &contracts);
    Money storeChoice(RADOTable &contracts, const Choice &choice, Money newAmount);

    std::vector<TUmZlecBuffer> arrUmZlecBuffer;
    // Specific works and mandates, by employment and wage period.
    std::array<KeptForPosition<std::tuple<int, TDateTime, TDateTime>, Contracts>, 2> keptContracts;
};
