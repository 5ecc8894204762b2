#include "documents/contracts/pay_item_list.h"

#include "documents/engine/html.h"
#include "foundation/my_lib_text.h"
#include "foundation/rounding.h"
#include "platform/system/format_number.h"

using namespace Qt::StringLiterals;

namespace {

constexpr int rowsOfColumn = 10;

std::optional<wwwzOps> printedKind(const ContractPayItem &item) {
    switch (item.component ? item.component->DD : PrintedValue::none) {
    case PrintedValue::given:
        return wwwzZadany;
    case PrintedValue::computed:
        return wwwzWyliczony;
    default:
        return {};
    }
}

double valueOf(const ContractPayItem &item, wwwzOps kind) {
    return kind == wwwzZadany ? item.given : item.computed.toDouble();
}

Money printedAmount(const ContractPayItem &item) {
    const auto kind = printedKind(item);
    return kind ? Money::fromDouble(valueOf(item, *kind)) : Money();
}

bool SkladnikZmieniony(std::span<const ContractPayItem> previous, const ContractPayItem &item) {
    const auto before = std::ranges::find_if(previous, [&](const ContractPayItem &each) {
        return each.component && each.component->X_I == item.component->X_I;
    });
    return before == previous.end() || printedAmount(*before) != printedAmount(item);
}

QString SkladnikWartoscHTML(const ContractPayItem &item, wwwzOps Kind) {
    const auto type =
        ComponentValueType(Kind == wwwzZadany ? item.component->Typ_pola_Wz : item.component->Typ_pola_Ww);
    const QString text = payValueText(valueOf(item, Kind), type, item.component->Prec);
    if (text.isEmpty())
        return {};
    const QStringView unit = type == ComponentValueType::amount       ? u"&nbsp;zł"
                             : type == ComponentValueType::percentage ? u"&nbsp;%"
                                                                      : u"";
    return u"#AON#%1#AOF#%2"_s.arg(text, unit);
}

QString nameInList(const ComponentDefinition &component, bool withDescriptions) {
    const QString name = u"- <b>%1</b>"_s.arg(html(component.Nazwa)), description = html(component.Opis);
    if (!component.D_Opis)
        return name + u':';
    return (withDescriptions ? description : u"%1 - %2"_s.arg(name, description)) + u':';
}

} // namespace

QString payValueText(double value, ComponentValueType type, int decimalsOfAmount) {
    switch (type) {
    case ComponentValueType::amount:
        return formatAmount(Money::fromDouble(value), decimalsOfAmount);
    case ComponentValueType::quantity:
        return formatFloat(u"0.######", value);
    case ComponentValueType::percentage:
        return formatFloat(u"0.####", value);
    case ComponentValueType::yesOrNo:
        return MyLib::BoolToStr(Money::fromDouble(value) != Money());
    }
    return {};
}

bool isWorthPrinting(double value, ComponentValueType type) {
    switch (type) {
    case ComponentValueType::amount:
        return Money::fromDouble(value) != Money();
    case ComponentValueType::quantity:
        return MyRound(value, -6) != 0;
    case ComponentValueType::percentage:
        return MyRound(value, -4) != 0;
    default:
        return true;
    }
}

bool SkladnikNiezerowy(const ContractPayItem &item, wwwzOps Kind) {
    return isWorthPrinting(valueOf(item, Kind), ComponentValueType(item.component->Typ_pola_Wz));
}

QString payItemTable(const PayItemList &list) {
    struct Line {
        QString name, value;
    };
    std::vector<Line> lines;
    for (const ContractPayItem &item : list.items)
        if (const auto kind = printedKind(item); kind && SkladnikNiezerowy(item, *kind) &&
                                                 (!list.previous || SkladnikZmieniony(*list.previous, item)))
            lines.push_back({nameInList(*item.component, list.withDescriptions),
                             list.withValues ? SkladnikWartoscHTML(item, *kind) : QString()});
    lines.resize(2 * rowsOfColumn);

    const auto column = [&](size_t first) {
        QString rows;
        for (size_t row = 0; row < rowsOfColumn && row < list.items.size(); ++row)
            rows += u"<tr><td valign=top>%1</td><td align=right valign=top>%2</td></tr>"_s.arg(
                lines[first + row].name, lines[first + row].value);
        return rows;
    };
    return u"<table width=\"100%\" cellpadding=\"0\" cellspacing=\"0\">"
           "  <tr><td ALIGN=left WIDTH=\"50%\"><table>%1</table></td>"
           "<td ALIGN=left VALIGN=top WIDTH=\"50%\"><table>%2</table></td></tr></table>"_s.arg(
               column(0), column(rowsOfColumn));
}
