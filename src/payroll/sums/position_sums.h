#pragma once

#include "payroll/sums/component_condition.h"
#include "payroll/sums/component_sets.h"
#include "payroll/sums/stored_positions.h"

#include <functional>

class ChosenComponents;
struct PositionIdentity;
using TIdeArray = std::vector<int>;

// Which stored positions a sum takes, and what of them.
struct StoredSum {
    enum class Value { computed, given, field };    // of a component, or of a system field
    enum class Basis { payment, wagePeriod, card }; // which of a list's dates must lie in the range
    enum class Scope { employment, employee };
    Value value;
    Basis basis;
    Scope scope;
    int id = 0;
    TDateTime from = 0, to = 0; // whole months, but for the wage period
};

// Sums over pay lists. A name says what is added up, and which positions count:
//     SklWgKodu, SklWgISkl, PolaWgNumeru        components by a code, one component, a system field
//     IKartoteki, IDatyWyplaty, IOkresuWynagr   by card month, month of payment, whole wage period
// ILista is left out, and the list that the one being computed corrects always is. mode limits the
// components.
class PositionSums : public virtual ComponentSets, public virtual StoredPositions {
public:
    using Condition = const ComponentCondition &;
    using Days = const DayRange &; // wholeMonths() makes them, but for wage periods

    AveragingState averaging;
    // While neither is 0, PodstUrlT notes what an average of leave pay was made of.
    int PodstUrlMode = 0, PodstUrlMode2 = 1;

    Money pzlstSumaSklWgKoduIKartoteki(Condition, int ILista, int IZatrudnienie, Days, ssklOps mode);
    Money pzlstSumaSklWgKoduIKartotekiIPrac(Condition, int ILista, int IPracownik, Days, ssklOps mode);
    Money pzlstSumaSklWgKoduIDatyWyplaty(Condition, int ILista, int IZatrudnienie, Days, ssklOps mode);
    // In each month the greatest nominal value of each component, as several lists may repeat it. What a
    // correction has computed anew counts in place of what it corrects. The position being computed counts
    // too. Przyzn: only what the employment was granted.
    Money pzlstSumaSklWgKoduIKartotekiNominalne(Condition, int IZatrudnienie, Days, bool Przyzn);
    std::map<int, Money> arrSklNom; // those values of its last month, by component

    Money pzlstSumaPolaWgNumeruIKartoteki(int IPole, int IZatrudnienie, Days, bool Oddel);
    Money pzlstSumaPolaWgNumeruIKartotekiEx(const TIdeArray &ArrPole, int IZatrudnienie, Days);
    Money pzlstSumaPolaWgNumeruIDatyWyplaty(int IPole, int ILista, int IZatrudnienie, Days);
    // Only of lists whose definition has that kind of taxation; 0: any.
    Money pzlstSumaPolaWgNumeruIDatyWyplatyRodzOpod(int IPole, int ILista, int IZatrudnienie, Days,
                                                    int RodzOpod);
    Money pzlstSumaPolaWgNumeruIOkresuWynagr(int IPole, int ILista, int IZatrudnienie, Days);
    Money pzlstSumaPolaWgNumeruIOkresuWynagrIKodu(int IPole, int ILista, int IPracownik, Days,
                                                  const QString &KTU);
    // Only of positions that pay one of the contracts, if any are given; and where WPole is above 0.
    Money pzlstSumaPolaWgNumeruIKartotekiIUmowy(int IPole, const TIdeArray &ArrUmowy, int IZatrudnienie,
                                                Days);
    Money pzlstSumaPolaWgNumeruIKartotekiIUmowyWhereGtZero(int IPole, int WPole, const TIdeArray &ArrUmowy,
                                                           int IZatrudnienie, Days);

    // Without that position. DefA: only of lists whose definition takes no deductions, else only of the
    // others. By payment where garnishments go by it.
    Money pzlstSumaPolaWgNumeruIOkresuWynagrIDefA(int IPole, int IPozListy, int IPracownik, Days, bool DefA);
    Money pzlstSumaSklWgISklIOkresuWynagrIDefA(int ISkl, int IPozListy, int IPracownik, Days, bool DefA);

    bool pzlstCheck() const { return fieldSumMetAPosition; } // the last sum of a field did

    // The rest of the family: one component or field, by each basis and scope. An employment's sums leave the
    // position's list out, an employee's the position; a system field by card month leaves nothing out.
    Money sumOfStored(const StoredSum &sum, const PositionIdentity &position);

    // For a rule in the midst of a computation: that position counts with what it pays by now, and not with
    // what it has stored.
    void countingOwnPay(const std::function<void()> &work);

protected:
    Money sumOver(PositionSelection selection, const std::function<Money(const StoredPosition &)> &valueOf);
    Money sumOfFields(const TIdeArray &ids, const PositionSelection &selection, int onlyAboveZero = 0);
    Money sumOfComponent(int id, wwwzOps value, const PositionSelection &selection);
    Money sumByCode(Condition, const PositionSelection &selection, ssklOps mode);
    Money sumOfNominal(const ChosenComponents &chosen, std::span<const StoredValues::Component> components);
    static bool isBeingComputed(int position);
    static std::vector<StoredValues::Component> componentsBeingComputed();

    // A line of PodstUrlT for each list that an average was made of.
    enum LeaveBaseSum { atCurrentRates = 2, nominalValues, componentsByCode };
    void PodstUrlInsert(LeaveBaseSum Rodzaj, int IListy, Money Kwota);

private:
    bool fieldSumMetAPosition = false;
};
