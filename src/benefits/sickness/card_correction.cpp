#include "benefits/sickness/card_correction.h"

#include "benefits/benefits_module.h"
#include "tables/rows_by_sql.h"
#include "worktime/work_context.h"

using namespace Qt::StringLiterals;

namespace {

// The start comes first: with it the days and the base before the card are read anew.
constexpr QStringView copiedBeforeBase[] = {u"OKRES_OD",    u"OKRES_DO",  u"IL_DNI_ZAS",  u"SERIA",
                                            u"NR",          u"R_NIEOB",   u"KOD_CHOR1",   u"KOD_CHOR2",
                                            u"DATA_WPLYWU", u"DATA_WYST", u"NR_STAT_CHOR"},
                      // The continuation works out the base, and the kind of benefit the amounts.
    copiedWithBase[] = {u"KONTYNUACJA", u"NAJN_KRAJ", u"ZAL_13", u"RIP_ZASILKU"};

} // namespace

CardCorrection::CardCorrection() {
    KartZasT[u"X_I_KOR"].OnChange = [this](TField &) {
        if (KartZasT->Editing() && KartZasT[u"X_KORZAS"].AsBoolean() && KartZasT[u"X_I_KOR"].AsInteger() > 0)
            correctedCardChanged();
    };
}

void CardCorrection::correctedCardChanged() {
    const auto corrected = selectRows(
        u"SELECT * FROM KART_ZAS WITH (NOLOCK) WHERE [X_I]=:Card AND [X_I_HISTORII]=:Employment"_s,
        {{u"Card"_s, KartZasT[u"X_I_KOR"].AsInteger()}, {u"Employment"_s, worktime::employment()}});
    if (corrected->Eof())
        return;
    const auto copy = [&](std::span<const QStringView> columns) {
        for (const QStringView column : columns)
            KartZasT->FieldByName(column).SetValue(corrected->FieldByName(column).Value());
    };
    ZDM->ClearIlMies();
    copy(copiedBeforeBase);
    double index = (*corrected)[u"WSP_WALOR"].AsFloat();
    if (index > 0)
        index = adjustmentIndex((*corrected)[u"OKRES_DO"].AsDateTime());
    KartZasT[u"WSP_WALOR"].SetAsFloat(index);
    ZDM->GetActEtat();
    copy(copiedWithBase);
}
