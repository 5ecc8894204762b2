#include "payroll/positions/shared_figures.h"

#include "payroll/interpreter/compiler.h"
#include "payroll/pay_list_module.h"
#include "payroll/positions/position_summary.h"
#include "payroll/positions/position_values.h"
#include "payroll/system_fields/field_ids.h"
#include "tables/row_by_key.h"

#include <algorithm>

using namespace Qt::StringLiterals;
using namespace SysField;

namespace {

constexpr int sharedFields[] = {
    // contributions: the year's limit, and the minimum wage for the Labour Fund
    TPodstWymER, TPodstWymERB, TPrzekrPodstER, TPodstWymCW, TPodstWymFP, TPodstWymFGSP, TPodstWymFEP,
    TSkladkiPlatnika, TSklZaklZUS_E, TSklZaklZUS_R, TSklZaklZUS_W, TSklZaklZUS, TSklFP, TSklFGSP, TSklFEP,
    TSklPracZUS_E, TSklPracZUS_R, TSklPracZUS_C, TSklPracZUS, TSklPracZUSOdl,
    // health insurance, which the tax limits
    TPodstWymZdr, TPodstWymZdrOdl, TKasaChorNalicz, TKasaChor, TKasaChorOdlicz, TKasaChorRoznica,
    // tax
    TKosztUzysk, TKosztUzysk50, TUlga26, TObnPodstOpodat26, TUlgaKlasaSr, TPodstOpodat, TUlgaPodat,
    TOdliczPodat, TZaniechaniePodatku, TPodatekRyczalt, TPodatDochNalicz, TProcPodatku, TPodatDoch,
    // bailiffs
    TKomornikGlob, TKomornikGlobZUS,
    // what is left
    TPotrRazem, TPlacaNettoBPotr, TPlacaNettoBezPotr, TPlacaNetto, TRachRoz1, TRachRoz2, TRachRozPotr,
    TDoWyplaty, TDoZwrotu};

bool isShared(const PEType &column) {
    return column.isSystemField() && std::ranges::find(sharedFields, column.I) != std::end(sharedFields);
}

// An order that was entered after the position was stored.
bool hasNewOrder(const TDataSet &position) {
    return findValue(u"SELECT TOP 1 [X_I] FROM KOMOR WHERE [X_I_PRACOWNIK]=:Employee AND "
                     u"[X_F7DataCzas]>:Stored"_s,
                     {{u"Employee"_s, position[u"X_IPracownik"].AsInteger()},
                      {u"Stored"_s, position[u"X_F6DataCzas"].Value()}})
        .has_value();
}

// None when somebody has changed more of the position than others do by themselves.
std::vector<PEType::Values> valuesByOthers(int position) {
    forgetPositionValues();
    std::vector<PEType::Values> all;
    for (const PEType &column : arrPP) {
        all.push_back(column.valuesOf(position));
        PEType::Values expected = column.stored;
        if (isShared(column))
            expected.Ww = all.back().Ww;
        if (all.back() != expected)
            return {};
    }
    return all;
}

// The columns that the edit hasn't touched take the new values. What the rules have set in it stays, and is
// no longer held against the values of then. Texts are written by people.
void followRow(RADOTable &positions, const TDataSet &stored) {
    ado::Recordset &rows = *positions.Recordset();
    for (TField *field : positions.Fields()) {
        const int column = field->FieldNo() - 1;
        const TField *now = column < 0 || rows.columns()[size_t(column)].baseColumn.isEmpty()
                                ? nullptr
                                : stored.FindField(field->FieldName);
        if (!now || now->Value().holds<QString>() || now->Value() == rows.valueIn(rows.bookmark(), column))
            continue;
        rows.noteOwnWrite(rows.bookmark(), column, now->Value());
        if (!rows.isAssigned(column))
            field->SetValue(now->Value());
    }
}

} // namespace

bool differsInSharedFiguresOnly() {
    const auto differs = [](const PEType &column) { return column.working.Ww != column.stored.Ww; };
    const auto isOtherGarnishment = [&](const PEType &column) {
        return column.isSystemField() && column.I == TKomornikGlob && differs(column);
    };
    return std::ranges::none_of(arrPP,
                                [&](const PEType &column) { return differs(column) && !isShared(column); }) &&
           !(std::ranges::any_of(arrPP, isOtherGarnishment) && hasNewOrder(*LDM->PozListT));
}

bool isStoredAsComputed() {
    if (!std::ranges::all_of(arrPP,
                             [](const PEType &column) { return column.working.Ww == column.stored.Ww; }))
        return false;
    TSourceData results = Compiler.Source;
    const std::vector<int> corrected = completeResults(results);
    return holdsSummary(*LDM->PozListT, results, corrected);
}

void followSharedFigures(const std::vector<std::pair<int, TDateTime>> &lastChanges) {
    RADOTable &positions = *LDM->PozListT;
    if (positions.State() != TDataSetState::Edit)
        return;
    const int position = positions[u"X_I"].AsInteger();
    const auto own = std::ranges::find(lastChanges, position, &std::pair<int, TDateTime>::first);
    const ado::Recordset &rows = *positions.Recordset();
    const int changed = rows.findColumn(u"X_F6DataCzas");
    const auto known = rows.ownWrite(changed);
    if (own == lastChanges.end() ||
        own->second == (known ? *known : rows.valueIn(rows.bookmark(), changed)).toDateTime())
        return;
    const std::vector<PEType::Values> values = valuesByOthers(position);
    if (values.size() != arrPP.size())
        return;
    const auto stored = rowByKey(u"SELECT * FROM NPOZLIST"_s, position);
    if (stored->Eof())
        return;
    for (size_t i = 0; i < arrPP.size(); ++i)
        arrPP[i].stored = values[i];
    followRow(positions, *stored);
}
