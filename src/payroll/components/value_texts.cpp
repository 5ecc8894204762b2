#include "payroll/components/value_texts.h"

#include "foundation/rounding.h"
#include "platform/system/format_number.h"

using namespace Qt::StringLiterals;

QString componentValueText(double value, ComponentValueType type, int decimalsOfAmount) {
    const auto withDecimals = [&](const QString &decimals) {
        return formatFloat(u"###########0,.%1;-###########0,.%1;#"_s.arg(decimals), value);
    };
    switch (type) {
    case ComponentValueType::amount:
        return decimalsOfAmount >= 1 && decimalsOfAmount <= 4 ? withDecimals(QString(decimalsOfAmount, u'0'))
                                                              : QString();
    case ComponentValueType::quantity:
        return withDecimals(u"######"_s);
    case ComponentValueType::percentage:
        return withDecimals(u"####"_s);
    case ComponentValueType::yesOrNo:
        return value > 0 ? u"Tak"_s : u"Nie"_s;
    }
    return {};
}

int decimalsOfPaid(Money amount, int decimalsToday) {
    constexpr int usual = 2;
    int decimals = decimalsToday;
    while (decimals < usual && MyRound(amount.toDouble(), -decimals) != amount.toDouble())
        ++decimals;
    return decimals;
}

std::optional<double> typedComponentValue(QString text, ComponentValueType type) {
    if (type == ComponentValueType::yesOrNo)
        return text == u"Tak" || text == u"1" ? 1 : 0;
    if (type < ComponentValueType::amount || type > ComponentValueType::yesOrNo)
        return {};
    // Also the blank that stands between the thousands of a text as it was shown.
    return readFloat(text.removeIf([](QChar each) { return each.isSpace(); })).value_or(0);
}
