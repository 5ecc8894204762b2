#include "benefits/sickness/joined_pieces.h"

#include "benefits/benefits_module.h"
#include "benefits/sickness/paid_benefit.h"
#include "tables/rows_by_sql.h"
#include "worktime/work_context.h"

using namespace Qt::StringLiterals;

namespace {

constexpr QStringView sameOnPieces[] = {u"SERIA",
                                        u"NR",
                                        u"DATA_WYST",
                                        u"DATA_WPLYWU",
                                        u"KOD_CHOR",
                                        u"KOD_CHOR1",
                                        u"KOD_CHOR2",
                                        u"NR_STAT_CHOR",
                                        u"NR_OKRESU",
                                        u"E_ZLA",
                                        u"E_ZLA_IDE",
                                        u"X_I_DZIECKA",
                                        u"NR_DECYZJI",
                                        u"DATA_PRZYZN",
                                        u"NIE_POMN_NA_KOL_L",
                                        u"MAC_INNE",
                                        u"R_NIEOB",
                                        u"RIP_ZASILKU",
                                        u"PROC_ZAS",
                                        u"PODST_WYM_ZAS",
                                        u"ZAS_DZ",
                                        u"KOREKTA",
                                        u"X_ZAMIEN_NA_URLOP",
                                        u"WYPL_NA_KOL_L",
                                        u"X_I_L",
                                        u"X_I_POZ_L_WD",
                                        u"X_I_POZ_L_PD",
                                        u"X_PODST_WPISANA",
                                        u"X_DNI_WPISANE",
                                        u"X_WPISANE_RIP",
                                        u"X_WPISANE_PROC",
                                        u"X_WPISANE_ZAS_DZ"};
constexpr QStringView sumsOfPieces[] = {u"IL_DNI_ZAS", u"WYPL_ZA_DNI", u"ZAS_BRUTTO", u"PRZYP_POD",
                                        u"X_WPISANE_BRUTTO"};

} // namespace

void joinPieces(TDateTime since) {
    QString areAlike = u"%1=%2"_s.arg(benefitPaidOn(u"A."), benefitPaidOn(u"B."));
    for (const QStringView column : sameOnPieces)
        areAlike += u" AND ISNULL(A.[%1],0)=ISNULL(B.[%1],0)"_s.arg(column);
    const auto pairs = selectRows(
        u"SELECT A.[X_I] AS Piece, B.[X_I] AS Next FROM KART_ZAS A JOIN KART_ZAS B ON "
        u"B.[X_I_HISTORII]=A.[X_I_HISTORII] AND B.[OKRES_OD]=A.[OKRES_DO]+1 AND B.[KONTYNUACJA]=1 AND "
        u"B.[X_IL4] IN (A.[X_I],NULLIF(A.[X_IL4],0)) AND %1 WHERE ISNULL(A.[WYR_MAC],0)=0 AND "
        u"ISNULL(B.[WYR_MAC],0)=0 AND A.[X_I_HISTORII]=:Employment AND "
        u"A.[OKRES_OD]>:Since AND DATEDIFF(month,A.[OKRES_DO],B.[OKRES_OD])=0 AND NOT EXISTS (SELECT 1 FROM "
        u"KART_ZAS K WHERE K.[X_I_HISTORII]=:Employment AND K.[X_I_KOR] IN (A.[X_I],B.[X_I])) ORDER BY "
        u"A.[OKRES_OD] DESC"_s.arg(areAlike),
        {{u"Employment"_s, worktime::employment()}, {u"Since"_s, Variant::dateTime(since)}});
    QStringList sums = {u"[OKRES_DO]=(SELECT MAX([OKRES_DO]) FROM KART_ZAS WHERE [X_I] IN (:Piece,:Next))"_s};
    for (const QStringView column : sumsOfPieces)
        sums += u"[%1]=(SELECT SUM([%1]) FROM KART_ZAS WHERE [X_I] IN (:Piece,:Next))"_s.arg(column);
    for (const TDataSet &pair : pairs) {
        const Variant piece = pair.FieldByName(u"Piece").Value(), next = pair.FieldByName(u"Next").Value();
        const SqlParameters both = {{u"Piece"_s, piece}, {u"Next"_s, next}};
        changeRows(u"UPDATE KART_ZAS SET %1 WHERE [X_I]=:Piece"_s.arg(sums.join(u',')), both);
        changeRows(u"UPDATE KART_ZAS SET [X_IL4]=:Piece WHERE [X_IL4]=:Next"_s, both);
        changeRows(u"DELETE FROM KART_ZAS WHERE [X_I]=:Next"_s, {both.back()});
        ZDM->deleteBaseRows(next.toInt());
    }
    if (!pairs->IsEmpty())
        showChanges(*ZDM->KartZasT);
}
