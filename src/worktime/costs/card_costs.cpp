#include "worktime/costs/card_costs.h"

#include "tables/description/upkeep.h"
#include "tables/rows_by_sql.h"
#include "worktime/costs/cost_records.h"
#include "worktime/work_context.h"

using namespace Qt::StringLiterals;

CardCosts::CardCosts() {
    tblKosztyKP->BeforeOpen = [this](TDataSet &) { upkeep::addColumns(*tblKosztyKP); };
    tblKosztyKP->OnNewRecord = handler(this, &CardCosts::tblKosztyKPNewRecord);
    // A record of several days would not count as a day of the card.
    tblKosztyKP->BeforePost = [this](TDataSet &) {
        tblKosztyKP[u"DO_DATY"].SetValue(tblKosztyKP[u"OD_DATY"].Value());
    };
    tblKosztyKP->AfterPost = tblKosztyKP->AfterDelete = [this](TDataSet &) {
        if (tblKoszty->Active() && !tblKoszty->OwesRows())
            tblKoszty->_Requery(false, true, false);
    };
}

// The row belongs to what the table was asked to show, else to the current employment and its current card.
void CardCosts::tblKosztyKPNewRecord() {
    const auto shown = [this](const QString &parameter) {
        return tblKosztyKP->Parameters.ParamByName(parameter).Value;
    };
    const int employment = shown(u"IHistorii"_s).toInt();
    int card = shown(u"IKarty"_s).toInt();
    if (card == 0 && tblKartaPracy->Active())
        card = tblKartaPracy[u"X_I"].AsInteger();
    tblKosztyKP[u"X_I_HISTORII"].SetAsInteger(employment != 0 ? employment : worktime::employment());
    tblKosztyKP[u"X_I_KARTY"].SetAsInteger(card);
    tblKosztyKP[u"OD_DATY"].SetValue(shown(u"D_DataOd"_s));
    tblKosztyKP[u"DO_DATY"].SetValue(shown(u"D_DataOd"_s));
    takePlaceOfEmployment(*tblKosztyKP);
}

int CardCosts::GetKosztKPNum() {
    const auto kind =
        selectRows(databaseOf(*tblRodzKoszt),
                   u"SELECT TOP 1 [NR], [NAZWA] FROM RODZ_KO WITH (NOLOCK) WHERE [X_KP]=1 ORDER BY [X_I]"_s);
    cardCostName = (*kind)[u"NAZWA"].AsString();
    return (*kind)[u"NR"].AsInteger();
}
