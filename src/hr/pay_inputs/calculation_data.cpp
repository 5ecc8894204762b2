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
#include "tables/transaction.h"
#include "worktime/work_context.h"

#include <QScopedValueRollback>

using namespace Qt::StringLiterals;

namespace {

constexpr int slots = 50;
constexpr int slotsWithTexts = 40; // the others show and take plain numbers

const QString byStart = u"OdDaty, X_I"_s;

DataPeriod periodOf(const DetailRows::Row &row) {
    return {row[u"OdDaty"].toDateTime(), row[u"DoDaty"].toDateTime()};
}

QString slotColumn(QStringView pattern, int slot) {
    return pattern.arg(QString::number(slot).rightJustified(2, u'0'));
}

} // namespace

CalculationData::CalculationData() {
    DoNaliczT->AroundChange = allOrNothing;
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
    previous = {.period = periodOf(last), .group = last[u"X_IGrupaDN"], .values = {}};
    // The places behind the last one in use may still hold what a component had earlier.
    for (int slot = 1, used = std::min(last[u"X_SkladnikCount"].toInt(), slots); slot <= used; ++slot)
        if (const int component = last.valueByName(slotColumn(u"X_ISkl%1", slot)).toInt())
            previous.values.emplace_back(component, last.valueByName(slotColumn(u"Skl%1", slot)));
}

void CalculationData::DoNaliczTNewRecord() {
    const QScopedValueRollback componentsFollow(beginsRow, true);
    DoNaliczT[u"X_IGrupaDN"].SetAsInteger(previous.group.toInt()); // chooses the components
    DoNaliczT[u"OdDaty"].SetAsDateTime(startBehind(previous.period, MainVar::mainCurDate));
}

// A component may have another slot than before.
void CalculationData::DoNaliczTAfterInsert() {
    TPDM::SetDoNaliczenItems();
    for (const auto &[component, value] : previous.values)
        for (int slot = 1; slot <= slots; ++slot)
            if (numberedField(*DoNaliczT, u"X_ISkl%1", slot).AsInteger() == component) {
                numberedField(*DoNaliczT, u"Skl%1", slot).SetValue(value);
                break;
            }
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
    if (DoNaliczT->State() == TDataSetState::Insert) {
        // Another program may have added one since. This row would end it before it begins.
        const DetailRows rows =
            DetailRows::fromServer(*DoNaliczT, byStart, DoNaliczT[u"X_IAktZatrudnienie"].AsInteger());
        const DataPeriod last = rows.empty() ? DataPeriod() : periodOf(rows.back());
        if (last.from != previous.period.from)
            checkStart(period.from, last);
    }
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
