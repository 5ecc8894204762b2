#include "hr/pay_inputs/calculation_data.h"

#include "foundation/main_var.h"
#include "foundation/window_message_numbers.h"
#include "hr/administration_module.h"
#include "payroll/components/value_texts.h"
#include "payroll/pay_component_module.h"
#include "personnel/contracts/pay_item_fields.h"
#include "personnel/detail_rows.h"
#include "personnel/personnel_module.h"
#include "tables/description/field_rules.h"
#include "tables/rows_by_sql.h"
#include "worktime/work_context.h"

#include <QScopedValueRollback>

#include <map>

using namespace Qt::StringLiterals;

namespace {

constexpr int slots = 50;
constexpr int slotsWithTexts = 40; // the others show and take plain numbers

const QString byStart = u"OdDaty, X_I"_s;

DataPeriod periodOf(const DetailRows::Row &row) {
    return {row[u"OdDaty"].toDateTime(), row[u"DoDaty"].toDateTime()};
}

// By component. The places behind the last one in use may still hold what one had earlier.
std::vector<std::pair<int, Variant>> valuesIn(const DetailRows::Row &row) {
    std::vector<std::pair<int, Variant>> values;
    for (int slot = 1, used = std::min(row[u"X_SkladnikCount"].toInt(), slots); slot <= used; ++slot)
        if (const int component = row.valueByName(numberedColumn(u"X_ISkl%1", slot)).toInt())
            values.emplace_back(component, row.valueByName(numberedColumn(u"Skl%1", slot)));
    return values;
}

// In the current row, where a component may have another slot than before.
TField *valueOf(int component) {
    for (int slot = 1; slot <= slots; ++slot)
        if (numberedField(*BDM->DoNaliczT, u"X_ISkl%1", slot).AsInteger() == component)
            return &numberedField(*BDM->DoNaliczT, u"Skl%1", slot);
    return nullptr;
}

// They may have added a row since, which the new one would end before it begins, or changed the amounts that
// it has copied.
void followOtherPrograms(TDateTime from, const DataPeriod &before,
                         std::vector<std::pair<int, Variant>> &copied) {
    const RADOTable &data = *BDM->DoNaliczT;
    const auto rows = DetailRows::fromServer(data, byStart, data[u"X_IAktZatrudnienie"].AsInteger());
    if (rows.empty())
        return;
    if (const DataPeriod last = periodOf(rows.back()); last.from != before.from)
        checkStart(from, last);
    const std::map<int, Variant> former(copied.begin(), copied.end());
    copied = valuesIn(rows.back());
    for (const auto &[component, value] : copied) {
        const auto found = former.find(component);
        const double amount = found == former.end() ? 0 : found->second.toDouble();
        TField *own = valueOf(component);
        if (own && own->AsFloat() == amount && value.toDouble() != amount) // else somebody has typed it in
            own->SetValue(value);
    }
}

} // namespace

CalculationData::CalculationData() {
    DoNaliczT->BeforeInsert = handler(this, &CalculationData::DoNaliczTBeforeInsert);
    DoNaliczT->OnNewRecord = handler(this, &CalculationData::DoNaliczTNewRecord);
    DoNaliczT->AfterInsert = handler(this, &CalculationData::DoNaliczTAfterInsert);
    DoNaliczT->BeforeEdit = handler(this, &CalculationData::DoNaliczTBeforeEdit);
    DoNaliczT->BeforePost = handler(this, &CalculationData::DoNaliczTBeforePost);
    DoNaliczT->AfterPost = handler(this, &CalculationData::endEarlierRows);
    DoNaliczT->BeforeDelete = handler(this, &CalculationData::DoNaliczTBeforeDelete);
    DoNaliczT[u"OdDaty"].OnValidate = [this](TField &from) {
        checkStart(from.AsDateTime(), previous.period);
    };
    DoNaliczT[u"DoDaty"].OnValidate = [this](TField &to) {
        checkEnd({DoNaliczT[u"OdDaty"].AsDateTime(), to.AsDateTime()});
    };
    DoNaliczT[u"OdDaty"].OnChange = DoNaliczT[u"DoDaty"].OnChange = [this](TField &) {
        if (!beginsRow)
            TPDM::_UpdateDoNaliczenItems();
        worktime::tellWindow(*DoNaliczT, componentsMessage);
    };
    showComponentValues();
}

// --- A new row, and what an edit must not run into

void CalculationData::DoNaliczTBeforeInsert() {
    previous = {};
    const DetailRows rows(*DoNaliczT, byStart);
    if (rows.empty())
        return;
    const DetailRows::Row &last = rows.back();
    previous = {.period = periodOf(last), .group = last[u"X_IGrupaDN"], .values = valuesIn(last)};
}

void CalculationData::DoNaliczTNewRecord() {
    const QScopedValueRollback componentsFollow(beginsRow, true);
    DoNaliczT[u"X_IGrupaDN"].SetAsInteger(previous.group.toInt()); // chooses the components
    DoNaliczT[u"OdDaty"].SetAsDateTime(startBehind(previous.period, MainVar::mainCurDate));
}

void CalculationData::DoNaliczTAfterInsert() {
    TPDM::SetDoNaliczenItems();
    for (const auto &[component, value] : previous.values)
        if (TField *own = valueOf(component))
            own->SetValue(value);
}

void CalculationData::DoNaliczTBeforeEdit() {
    previous = {};
    const DetailRows rows(*DoNaliczT, byStart);
    const auto own = std::ranges::find_if(
        rows, [key = DoNaliczT[u"X_I"].AsInteger()](const auto &row) { return row[u"X_I"].toInt() == key; });
    if (own != rows.begin() && own != rows.end())
        previous.period = periodOf(*std::prev(own));
}

// --- Storing

void CalculationData::DoNaliczTBeforePost() {
    const DataPeriod period = {DoNaliczT[u"OdDaty"].AsDateTime(), DoNaliczT[u"DoDaty"].AsDateTime()};
    checkEnd(period); // the start may have moved behind it
    if (DoNaliczT->State() == TDataSetState::Insert)
        followOtherPrograms(period.from, previous.period, previous.values);
    BDM->abortWhenClosed(u"DaneDoNalicz"_s, *DoNaliczT, u"OdDaty");
}

void CalculationData::DoNaliczTBeforeDelete() {
    if (!BDM->DostepnaData(u"DaneDoNalicz"_s, DoNaliczDelSilent, DoNaliczT[u"OdDaty"].AsDateTime(), false))
        throw AbortException();
}

// By statements: the handlers of the dates would give earlier rows today's components.
void CalculationData::endEarlierRows() {
    const auto rows =
        selectRows(u"SELECT [X_I], [OdDaty], [DoDaty] FROM Donalicz WHERE [X_IAktZatrudnienie]=:Employment "
                   u"ORDER BY [OdDaty], [X_I]"_s,
                   {{u"Employment"_s, DoNaliczT[u"X_IAktZatrudnienie"].AsInteger()}});
    const TDataSet &row = *rows;
    bool changed = false;
    TDateTime earlierEnd = 0;
    for (int earlier = 0; !rows->Eof(); rows->Next()) {
        const TDateTime lastDay = row[u"OdDaty"].AsDateTime() - 1;
        if (earlier != 0 && !row[u"OdDaty"].IsNull() && lastDay != earlierEnd)
            changed |= updateRow(*DoNaliczT, earlier, {{u"DoDaty"_s, Variant::dateTime(lastDay)}}) > 0;
        earlier = row[u"X_I"].AsInteger();
        earlierEnd = row[u"DoDaty"].AsDateTime();
    }
    if (changed)
        showChanges(*DoNaliczT);
}

// --- How values are shown and typed

void CalculationData::showComponentValues() {
    for (int slot = 1; slot <= slotsWithTexts; ++slot) {
        const auto definition = [&component = numberedField(*DoNaliczT, u"X_ISkl%1", slot)] {
            return MmDM->component(component.AsInteger());
        };
        TField &value = numberedField(*DoNaliczT, u"Skl%1", slot);
        value.OnGetText = [=](TField &field, QString &text, bool) {
            const auto component = definition();
            text = component ? componentValueText(field.AsFloat(), ComponentValueType(component->Typ_pola_Wz))
                             : QString();
        };
        value.OnSetText = [=](TField &field, const QString &text) {
            const auto component = definition();
            if (!component)
                return;
            const auto type = ComponentValueType(component->Typ_pola_Wz);
            if (type == ComponentValueType::yesOrNo)
                field.SetAsInteger(!text.isEmpty() && text != u"0" && !text.contains(u'N'));
            else if (const auto typed = typedComponentValue(text, type))
                field.SetAsFloat(*typed);
        };
    }
}
