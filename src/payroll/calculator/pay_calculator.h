#pragma once

#include "platform/system/money.h"

#include <QStringView>

#include <array>
#include <bitset>

// The slots of the calculator: rates in percent (...Proc), inputs and results. Some numbers also name an
// option, which says whether that item applies. Hosts know the numbers.
enum TkpParametry : int {
    kpSklZUSPracEProc,
    kpSklZUSPracRProc,
    kpSklZUSPracCProc,
    kpSklZUSPrac,
    kpSklZUSPracE,
    kpSklZUSPracR,
    kpSklZUSPracC,
    kpPodstOpod,
    kpNetto,
    kpPodatProc,
    kpPodatNal,
    kpUlga,
    kpPodatDochodowy,
    kpSklZdr,
    kpSklZdro, // the part of health insurance that comes off the tax
    kpSklZdrNal,
    kpSklZdroNal,
    kpBrutto,
    kpKoszty,
    kpNettoWpr, // only kept for the caller
    kpSklZdrProc,
    kpSklZdroProc,
    kpSklZUSZaklEProc,
    kpSklZUSZaklRProc,
    kpSklZUSZaklWProc,
    kpSklZUSZakl,
    kpSklZUSZaklE,
    kpSklZUSZaklR,
    kpSklZUSZaklW,
    kpKosztZakladu,
    kpSklFPProc,
    kpSklFGSPProc,
    kpSklFP,
    kpSklFGSP,
    kpPrawaAutorskieProc,
    kpUmZlecProc,
    kpProgNalKosztow,
    kpUwzglProgKoszt,
    kpPodstWymER, // with its option, the base of pension and disability in place of the gross amount
    kpPodatProcRycz,
    kpPodatProcRyczZagr,
    kpUlga26, // not 0: no income tax
    kpPPKPrac,
    kpPPKZakl,
    kpKoszty50,
    kpProcentWynagrodzeniaObjete50Kosztami,
    kpKwotaWynagrodzeniaObjeta50ProcKosztami,
    kpSklZUSPrac50,
    kpUlgaKlasaSr, // above 0 it asks for the middle-class relief, which then takes its place
};

// Since 2022 health insurance is at most the tax that the rules of 2021 would give: by their monthly relief,
// and their 17 % for today's 12.
constexpr double firstRateOf2021(double rate) { return rate == 12 ? 17 : rate; }

// One month's pay under an employment contract (UP) or a contract of mandate (UZ), without a pay list: from
// the gross amount to the net pay and the employer's cost, and back. It reads no data: its maker puts the
// rates into the slots.
class TKalkulatorPlacowy {
public:
    struct Rules {
        Money basicCosts, raisedCosts, monthlyRelief;
        bool from2022 = false;
        bool roundsTaxBase = false; // to whole złoty
        int taxExponent = -2;       // the tax is rounded to this power of ten
    };
    explicit TKalkulatorPlacowy(const Rules &rules); // with every option on but kpPodstWymER

    // A number that names no slot or option reads as 0 and takes nothing.
    Money gDane(int Index) const;
    void sDane(int Index, Money Value);
    bool JestParametr(int Klucz) const;
    void UstawParametr(int Klucz, bool Wartosc);
    void Clear() { FDane = {}; }

    void sFKoszty(int kind); // 1 basic, 2 raised, else none
    void sFUlga(int count);  // 1 or 2 monthly reliefs, else none
    void sFPPKPrac(Money rate) { FPPKPrac = rate; }
    void sFPPKZakl(Money rate) { FPPKZakl = rate; }

    void ObliczUPNetto();
    void ObliczUZNetto();
    // These look for the gross amount, from the one in kpBrutto. Where rounding skips the wanted value, they
    // end just below it.
    void ObliczUPBrutto(Money WartNetto) { search(Contract::employment, kpNetto, WartNetto); }
    void ObliczUZBrutto(Money WartNetto) { search(Contract::mandate, kpNetto, WartNetto); }
    void ObliczUPKoszt(Money WartKoszt) { search(Contract::employment, kpKosztZakladu, WartKoszt); }
    void ObliczUZKoszt(Money WartKoszt) { search(Contract::mandate, kpKosztZakladu, WartKoszt); }

    static const char16_t *Labels(int index); // of the 23 lines of a result; null for any other number

private:
    enum class Contract { employment, mandate };
    void search(Contract contract, TkpParametry target, Money wanted);

    Money share(Money base, TkpParametry rate) const;
    Money pensionBase(Money whole) const { return FParametry[kpPodstWymER] ? FDane[kpPodstWymER] : whole; }
    void computeContributions(Contract contract);
    Money authorsCosts();
    void setTaxBase(Money base);
    void computeHealthInsurance(Money taxLimit, bool deductible);
    void computePayout();

    Rules rules;
    std::array<Money, kpUlgaKlasaSr + 1> FDane;
    std::bitset<56> FParametry;
    int FUlga = 0;
    Money FPPKPrac, FPPKZakl;
};
