#include "benefits/piecework/piecework_kinds.h"

#include "foundation/rounding.h"
#include "main/data.h"
#include "payroll/definition_tables.h"
#include "platform/system/format_number.h"
#include "tables/description/field_rules.h"
#include "tables/new_row.h"
#include "tables/rows_by_sql.h"
#include "worktime/worktime_module.h"

using namespace Qt::StringLiterals;

namespace {

constexpr int twoDecimals = 1; // PREC

bool isOnlyFirm() {
    return selectValue(commonDatabase, u"SELECT COUNT(*) FROM "_s + bracketed(DM->FirmT->TableName))
               .toInt() == 1;
}

} // namespace

PieceworkKinds::PieceworkKinds() {
    RodzAkorT->BeforeOpen = handler(this, &PieceworkKinds::RodzAkorTBeforeOpen);
    RodzAkorT->OnNewRecord = newRow({.usually = [this](TDataSet &) {
        RodzAkorT[u"PREC"].SetAsInteger(twoDecimals);
        RodzAkorT[u"X_KWOTA"].SetAsBoolean(false);
    }});
    const auto roundRate = [this] {
        const int decimals = RodzAkorT[u"PREC"].AsInteger() + 1;
        TField &rate = RodzAkorT[u"STAWKA"];
        if (!rate.IsNull())
            setWhenOther(rate, Money::fromDouble(MyRound(rate.AsFloat(), -decimals)));
    };
    RodzAkorT->BeforePost = [roundRate](TDataSet &) { roundRate(); };
    RodzAkorT[u"PREC"].OnChange = [roundRate](TField &) { roundRate(); };
    RodzAkorT[u"STAWKA"].OnGetText = [this](TField &rate, QString &text, bool) {
        text = rateText(rate.AsCurrency(), RodzAkorT[u"PREC"].AsInteger());
    };
}

QString PieceworkKinds::rateText(Money rate, int precision) {
    return rate == Money() ? QString() : formatAmount(rate, precision + 1);
}

// Orders belong to a firm. A kind that all firms share names none, unless there is but one firm.
void PieceworkKinds::RodzAkorTBeforeOpen() {
    placeDefinitions(*RodzAkorT);
    TField &order = RodzAkorT[u"ZLECENIE"];
    const bool ordersAreKnown = dtmTabele && (!RodzAkorT->_Bin || isOnlyFirm());
    order.FieldKind = ordersAreKnown ? TFieldKind::Lookup : TFieldKind::Calculated;
    order.LookupDataSet = static_cast<TDataSet *>(ordersAreKnown ? dtmTabele->tblZlec : nullptr);
}

std::vector<PieceworkKind> PieceworkKinds::readKinds() const {
    std::vector<PieceworkKind> kinds;
    for (const TDataSet &row : selectRows(databaseOf(*RodzAkorT), u"SELECT * FROM RODZ_AK ORDER BY [X_I]"_s))
        kinds.push_back({.X_I = row[u"X_I"].AsInteger(),
                         .STAWKA = row[u"STAWKA"].AsCurrency(),
                         .WSP = row[u"WSP"].AsFloat(),
                         .PREC = row[u"PREC"].AsInteger(),
                         .X_I_ZLEC = row[u"X_I_ZLEC"].AsInteger(),
                         .X_I_RODZKOSZT = row[u"X_I_RODZKOSZT"].AsInteger(),
                         .DEF_STAWKA = row[u"DEF_STAWKA"].AsString(),
                         .DEF_ILOSC = row[u"DEF_ILOSC"].AsString()});
    return kinds;
}

bool PieceworkKinds::AKRK() {
    return std::ranges::any_of(*kept.get(), [](const PieceworkKind &kind) { return kind.X_I_RODZKOSZT > 0; });
}
