/*
 * Splits the amounts of a pay-list position over cost places and stores the result. CountKoszty
 * gathers the position from the current rows of the pay lists and hands it to allocateCosts, which
 * pairs each amount with its kind of cost and lets splitCosts divide it. What the split needs to
 * know about records, card rows and hours it asks of SourcesOfPosition, which answers from the
 * worktime module for the dates of the list. The table of the split is refreshed only when the
 * stored rows have changed.
 */
#include "worktime/costs/cost_allocation.h"

#include "foundation/main_var.h"
#include "payroll/definition_tables.h"
#include "payroll/pay_component_module.h"
#include "payroll/pay_list_module.h"
#include "payroll/positions/position_values.h"
#include "payroll/system_fields/system_field.h"
#include "tables/description/upkeep.h"
#include "worktime/cards/card_buffers.h"
#include "worktime/costs/stored_costs.h"
#include "worktime/worktime_module.h"

namespace {

// Keeps a reference to the position, so it must not outlive it; allocateCosts creates it for a
// single split.
class SourcesOfPosition final : public CostSources {
public:
    explicit SourcesOfPosition(const CostedPosition &position) : position(position) {}

    const std::vector<CostRecord> &records() override {
        // The optional tells records not yet read from a period that has none, so an empty result
        // is not read again.
        if (!recordsRead)
            recordsRead = costRecordsBetween(position.Od, position.Do);
        return *recordsRead;
    }

    CostPlace fixedPlace(int kindNumber) override {
        return dtmTabele->fixedCostPlace(kindNumber, position.Od, position.Do);
    }

    // A record that names the position's contract belongs to it at once. Failing that, one with
    // piecework belongs to the position which that piecework is paid in, and any other only if it
    // names no contract at all.
    bool isPaidHere(const CostRecord &record) override {
        const auto isItsContract = [&](int contract) {
            return contract > 0 && contract == position.X_IUmowa;
        };
        if (isItsContract(record.X_I_UZ) || isItsContract(record.X_I_UD))
            return true;
        if (record.X_I_AKORDU != 0)
            return dtmTabele->GetPozListFromAkord(record.X_I_AKORDU) == position.X_I;
        return record.X_I_UZ == 0 && record.X_I_UD == 0;
    }

    // The count must be exactly 1, so neither a record over several counted days nor one on a day
    // that does not count passes.
    bool isCountedCardDay(const CostRecord &record) override {
        return record.X_I_KARTY > 0 &&
               dtmTabele->GetDaysOdDo(record.days.from, record.days.to, 0, 0, MainVar::mainSklZmAng) == 1;
    }

    int daysOfType(int type, const DateRange &days) override {
        return dtmTabele->GetTypDnia(type, days.from, days.to);
    }

    std::vector<int> cardRowsOfKind(int kindNumber) override {
        std::vector<int> rows;
        // Rows are numbered one higher than their index: row 2 is looked up at index 1.
        // hoursOfCardRow takes the same 1 off again, so the two must change together.
        for (int row = 2; row <= KartaRows; ++row)
            if (arrKosztNum[size_t(row - 1)] == kindNumber)
                rows.push_back(row);
        return rows;
    }

    double hoursOfCardRow(int row, const DateRange &days) override {
        return dtmTabele->GetHoursOdDo(days.from, days.to, row - 1, 0, MainVar::mainSklZmAng);
    }

    double nominalHours(const DateRange &days) override {
        constexpr int onWorkingDays = 1;
        const auto ofDays = [&](int code) {
            return dtmTabele->GetHrDaysOdDo(days.from, days.to, code, onWorkingDays, MainVar::mainSklZmAng);
        };
        // Code 0 gives the hours to start from, and those under kpDniNieobjUm are taken off: 168
        // less 40 leaves 128.
        return ofDays(0) - ofDays(kpDniNieobjUm);
    }

private:
    const CostedPosition &position;
    std::optional<std::vector<CostRecord>> recordsRead;
};

// 0 for one that does not exist.
int costKindNumberOf(const CostedPosition::Value &value) {
    if (!value.isSystemField) {
        const auto component = MmDM->component(value.I);
        return component ? component->Kod_WKO : 0;
    }
    // The objects must be there before tab_ob is looked at. An index may be out of range or lead
    // to an empty place, and both count as not existing.
    CreateObjects();
    const bool exists = value.I > 0 && size_t(value.I) < tab_ob.size() && tab_ob[size_t(value.I)];
    return exists ? tab_ob[size_t(value.I)]->Element(eInteger, eNoReq, u"dk").toInt() : 0;
}

// Each result points into the given kinds, so the caller must keep that list alive until the split
// is done. Zero amounts are left out without looking up their kind, as are amounts whose number
// has no kind.
std::vector<AmountOfKind> amountsByKind(const CostedPosition &position, const std::vector<CostKind> &kinds) {
    std::vector<AmountOfKind> amounts;
    for (const CostedPosition::Value &value : position.values) {
        const int number = value.ww != Money() ? costKindNumberOf(value) : 0;
        const auto kind = std::ranges::find(kinds, number, &CostKind::NR);
        if (number >= 1 && number <= mostCostKinds && kind != kinds.end())
            amounts.push_back({&*kind, value.ww});
    }
    return amounts;
}

// Each byte of the index stands for a column of the list, and a 0 ends them. Slots up to
// MaxSkladnik are pay components; above that the system fields begin, so slot MaxSkladnik + 3 is
// read as system field column 3.
std::vector<CostedPosition::Value> valuesByColumn(int position, const QByteArray &columns) {
    std::vector<CostedPosition::Value> values;
    for (const char column : columns.left(TLDM::MaxPola)) {
        const int slot = quint8(column);
        if (slot == 0)
            break;
        if (slot <= TLDM::MaxSkladnik) {
            pozlistWartoscSkl stored;
            pzlstGetSkl(position, slot, stored);
            values.push_back({false, stored.I, stored.ww});
        } else {
            pozlistWartoscSys stored;
            pzlstGetSys(position, slot - TLDM::MaxSkladnik, stored);
            values.push_back({true, stored.I, stored.ww});
        }
    }
    return values;
}

} // namespace

CostAllocation::CostAllocation() {
    tblPozKoszt->BeforeOpen = [this](TDataSet &) { upkeep::addColumns(*tblPozKoszt); };
    tblPozKoszt->AfterOpen = [this](TDataSet &) { tblKoszty->Reopen(); };
    tblPozKoszt->OnNewRecord = [this](TDataSet &) { tblPozKoszt[u"KOREKTA"].SetAsBoolean(true); };
    editAsMark(tblPozKoszt[u"KOREKTA"]);
}

void CostAllocation::CountKoszty(int IPozList) {
    CostedPosition position = {.X_I = IPozList,
                               .X_IUmowa = LDM->PozListT[u"X_IUmowa"].AsInteger(),
                               .Od = LDM->ListaT[u"Od"].AsDateTime(),
                               .Do = LDM->ListaT[u"Do"].AsDateTime(),
                               .values = {}};
    // Without kinds of cost the values need not be read, but the allocation still runs, with no
    // amounts to split.
    if (!dtmTabele->costKinds()->empty())
        position.values = valuesByColumn(IPozList, LDM->ListaT[u"X_Indeks"].AsBytes());
    allocateCosts(position);
}

void CostAllocation::allocateCosts(const CostedPosition &position) {
    for (RADOTable *table : {tblKoszty, tblPozKoszt})
        if (table->Editing()) // what was being entered counts
            table->CheckBrowseMode();
    // This copy of the pointer keeps the kinds alive while the amounts point into them, even if
    // the kept list is replaced meanwhile.
    const auto kinds = dtmTabele->costKinds();
    SourcesOfPosition sources(position);
    if (storeCostStructure(*tblPozKoszt, position.X_I, splitCosts(amountsByKind(position, *kinds), sources)))
        showChanges(*tblPozKoszt);
}
