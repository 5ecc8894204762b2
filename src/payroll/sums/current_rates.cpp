#include "payroll/sums/current_rates.h"

#include "benefits/benefits_module.h"
#include "foundation/main_var.h"
#include "hr/administration_module.h"
#include "hr/trips_module.h"
#include "payroll/interpreter/compiler.h"
#include "payroll/interpreter/diagnostic_log.h"
#include "payroll/lists/column_index.h"
#include "payroll/pay_component_module.h"
#include "payroll/pay_list_module.h"
#include "payroll/positions/known_absences.h"
#include "payroll/positions/position_source.h"
#include "payroll/positions/position_values.h"
#include "payroll/sums/chosen_components.h"
#include "payroll/sums/computed_now.h"
#include "personnel/personnel_module.h"
#include "platform/ado/ado_query.h"
#include "platform/system/finally.h"
#include "tables/row_by_key.h"
#include "worktime/worktime_module.h"

#include <QScopeGuard>
#include <QScopedValueRollback>

#include <set>

using namespace Qt::StringLiterals;

namespace {

std::unique_ptr<TADOQuery> storedRow(QStringView table, int id) {
    return rowByKey(u"SELECT * FROM %1"_s.arg(table), id);
}

// Questions about contracts tell the global interpreter which one is paid, and its position isn't done yet.
class KeptContract {
public:
    ~KeptContract() {
        Compiler.CurrentIUmowa = id;
        Compiler.CurrentNazwaUmowy = kind;
        Compiler.CurrentUmowaKTU = title;
        MainVar::mainCompilerIUmowa = toldToUsers;
    }

private:
    int id = Compiler.CurrentIUmowa, toldToUsers = MainVar::mainCompilerIUmowa;
    nuOps kind = Compiler.CurrentNazwaUmowy;
    QString title = Compiler.CurrentUmowaKTU;
};

// Everything that the computation of another position changes, put back whatever happens.
template <typename Work>
void aside(Work work) {
    const KeptContract contract;
    const QScopedValueRollback corrected(GlobalIKorListy2), engagement(LDM->IAngazForUrl);
    const QScopedValueRollback unexplained(LDM->CompileInfo, false);
    const QScopedValueRollback asOnList(Compiler.CompilingLista, true); // contracts answer for their period
    PDM->DisableBeforeCompile();
    const Finally contracts([] { PDM->EnableAfterCompile(); });
    dtmTabele->CopyToStored();
    const Finally cards([] { dtmTabele->CopyFromStored(); });
    work();
}

void readCards(const TSourceData &source) {
    diagnosticLog::timed(u"Karta pracy", [&] { readCardsOfPosition(source.YearDo, source.MonthDo, false); });
    diagnosticLog::timed(u"Karta pracy (nadg_odprac)",
                         [&] { dtmTabele->GetKPToBufor(source.YearDo, source.MonthDo, false); });
}

// What the position is, and the days of then. The period from which given values come is that of the
// position for which the sum is wanted.
void loadSource(TSourceData &source, const TDataSet &list, const TDataSet &position,
                const ListDefinition *definition) {
    loadListAndPosition(source, list, position);
    loadEmployment(source);
    GlobalIKorListy2 = source.IKorListy2;
    source.ILista2 = source.ILista;
    source.IPozListy2 = source.IPozListy;
    source.SklDataOd = Compiler.Source.SklDataOd;
    source.SklDataDo = Compiler.Source.SklDataDo;
    source.MonthWyn = Compiler.Source.MonthWyn;
    source.YearWyn = Compiler.Source.YearWyn;
    if (definition) {
        source.DblCount = definition->X_DBL;
        source.Main = definition->X_MAIN;
        LDM->SetAngazForUrl(definition->X_IAngaz);
    }
    if (diagnosticLog::isOpen())
        diagnosticLog::write(u"**** Pozycja listy id=%1 ****"_s.arg(source.IPozListy));
    readCards(source);
    countDaysAndHours(source, MaternityDays::workingDays);
}

// Corrections store differences, and compute from whole amounts.
void loadColumns(TCompiler &interpreter, const ListLayout &layout) {
    const int position = interpreter.Source.IPozListy;
    const bool corrects = interpreter.Source.Korekta2 && interpreter.Source.IKorListy2 > 0;
    const ComponentDefinitions definitions = MmDM->components();
    for (const ListColumn column : layout.columns()) {
        const int id = layout.idIn(column);
        if (column.kind == rpSystemowe) {
            pozlistWartoscSys value;
            pzlstGetSys(position, column.slot, value);
            interpreter.AddSystemowe(id, value.ww.toDouble(), value.korekta);
            if (corrects)
                interpreter.addSecondLevel(interpreter.fieldAt(interpreter.SystemoweCount()));
        } else if (const ComponentDefinition *component = definitions.find(id)) {
            pozlistWartoscSkl value;
            pzlstGetSkl(position, column.slot, value);
            interpreter.AddSkladnik(id, value.wz.toDouble(), value.ww.toDouble(), value.korekta,
                                    SlotCodes::of(*component), component->Definicja1);
            if (corrects)
                interpreter.addSecondLevel(interpreter.componentAt(interpreter.SkladnikCount()));
        }
    }
    readPaidOvertime(interpreter);
}

// Hours that absences have taken since are the next pay's to take off.
void keepKnownAbsences(TSourceData &source, const QString &known) {
    const WholeDays days = daysKnownTo(source);
    const double late = hoursLearntLate({source.DataOd, source.DataDo}, days.from, daysIn(known, days.from),
                                        absencesKnownNow(days));
    source.GP += late;
    source.NGPDP += late;
}

enum class CountedAbsences { ofToday, knownThen };

std::vector<StoredValues::Component> computedAnew(const TDataSet &list, const ListLayout &layout,
                                                  int position, const ListDefinition *definition,
                                                  CountedAbsences absences, bool isLast = false) {
    const auto row = storedRow(u"NPOZLIST", position);
    // It claims nothing of what the position being computed is to pay.
    const QScopedValueRollback piecework(ZDM->arrAkordBufor, ZDM->pieceworkPaidBy(position));
    const QScopedValueRollback savings(ZDM->arrWkladBufor);
    const QScopedValueRollback benefits(ZDM->arrKartZasBufor);
    const QScopedValueRollback awards(BDM->arrNagrBufor, BDM->awardsPaidBy(position));
    const QScopedValueRollback socialFund(BDM->arrZFSSBufor, BDM->benefitsPaidBy(position));
    const QScopedValueRollback trips(JDM->arrDelegBufor,
                                     isLast ? JDM->tripsLeftFor(position) : JDM->tripsPaidBy(position));
    TCompiler interpreter;
    aside([&] {
        interpreter.Reset();
        auto neverRun = qScopeGuard([&] { interpreter.Cancel(); });
        interpreter.CompilingLista = true;
        loadSource(interpreter.Source, list, *row, definition);
        if (absences == CountedAbsences::knownThen) {
            ZDM->GetKartaToBufor();
            keepKnownAbsences(interpreter.Source, (*row)[u"X_Nieobecnosci"].AsString());
        }
        loadColumns(interpreter, layout);
        neverRun.dismiss();
        interpreter.Run(compOnlySkladnik);
    });
    std::vector<StoredValues::Component> components;
    for (int i = 1; i <= interpreter.SkladnikCount(); ++i)
        components.push_back({.id = interpreter.componentAt(i).Skladnik,
                              .isColumn = true,
                              .WZ = Money::fromDouble(interpreter.componentAt(i).SkladnikWz),
                              .WW = Money::fromDouble(interpreter.GetSkladnik(i)),
                              .NOM = Money::fromDouble(interpreter.GetSkladnikNom(i))});
    return components;
}

} // namespace

std::optional<Money> CurrentRates::sumAtCurrentRates(const StoredPosition &position,
                                                     const ChosenComponents &chosen) {
    const auto known = recomputed.find(position.X_I);
    if (known != recomputed.end())
        return chosen.hasAny(known->second) ? std::optional(chosen.sum(known->second)) : std::nullopt;
    const auto list = storedRow(u"Lista", position.X_ILista);
    const ListLayout layout = ListLayout::of(*list);
    std::vector<StoredValues::Component> columns;
    for (const ListColumn column : layout.columns())
        if (column.kind == rpSkladnik)
            columns.push_back({.id = layout.idIn(column), .isColumn = true});
    if (!chosen.hasAny(columns))
        return {};
    const auto components =
        computedAnew(*list, layout, position.X_I, LDM->definitionOfList().get(), CountedAbsences::ofToday);
    recomputed[position.X_I] = components;
    return chosen.sum(components);
}

std::vector<StoredValues::Component> componentsComputedNow(int position, bool isLast) {
    const auto row = storedRow(u"NPOZLIST", position);
    const auto list = storedRow(u"Lista", (*row)[u"X_ILista"].AsInteger());
    forgetPositionValues(); // another program may have computed it since
    const QScopedValueRollback asked(Compiler.Source);
    loadListAndPosition(Compiler.Source, *list, *row);
    const QScopedValueRollback overtime(dtmTabele->arrKPBufor);
    dtmTabele->GetKPToBufor(Compiler.Source.YearDo, Compiler.Source.MonthDo, false);
    if (MainVar::mainKPCaching)
        dtmTabele->ReadKPToGlobalBuf(false);
    return computedAnew(*list, ListLayout::of(*list), position,
                        LDM->definition((*list)[u"X_IDefList"].AsInteger()).get(), CountedAbsences::knownThen,
                        isLast);
}

void CurrentRates::forgetStoredPositions() {
    PositionSums::forgetStoredPositions();
    recomputed.clear();
}

Money CurrentRates::pzlstSumaSklWgKoduIKartotekiIAktStawek(Condition condition, int ILista, int IZatrudnienie,
                                                           Days months, ssklOps mode) {
    const ChosenComponents chosen(*this, condition, mode);
    PositionSelection selection = selectionByCards(IZatrudnienie, months, averaging);
    selection.withoutList = ILista;
    // A correction gives the difference from what was paid before it, so that counts as it was paid.
    std::set<std::pair<int, int>> corrected; // lists, and numbers of positions there
    sumOver(selection, [&](const StoredPosition &position) {
        if (position.X_IKorLista2 != 0)
            corrected.emplace(position.X_IKorLista2, position.X_NZatr);
        return Money();
    });
    const auto sumAsPaid = [&](const StoredPosition &position) {
        const auto values = valuesOf(position);
        return chosen.hasAny(values->components) ? std::optional(chosen.sum(values->components))
                                                 : std::nullopt;
    };
    return sumOver(selection, [&](const StoredPosition &position) {
        const std::optional<Money> sum = position.Korekta ? std::nullopt
                                         : corrected.contains({position.X_ILista, position.X_NZatr})
                                             ? sumAsPaid(position)
                                             : sumAtCurrentRates(position, chosen);
        if (sum)
            PodstUrlInsert(atCurrentRates, position.X_ILista, *sum);
        return sum.value_or(Money());
    });
}
