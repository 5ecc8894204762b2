#include "benefits/sickness/late_terms.h"

#include "benefits/benefits_module.h"
#include "benefits/sickness/earlier_cards.h"
#include "foundation/main_var.h"
#include "foundation/messages.h"
#include "payroll/lists/closed_list.h"
#include "payroll/pay_list_module.h"
#include "personnel/personnel_module.h"
#include "platform/system/finally.h"
#include "platform/system/format_date.h"
#include "tables/past_rights.h"
#include "tables/rows_by_sql.h"
#include "tables/table_walk.h"
#include "worktime/work_context.h"

#include <QScopedValueRollback>

using namespace Qt::StringLiterals;

namespace {

// One that was typed in stays, and so do typed months. Notes of older versions don't tell.
void renewBase(RADOTable &note) {
    const TField &isTyped = note[u"X_PODST_WPISANA"];
    if (isTyped.IsNull() || isTyped.AsBoolean() ||
        std::ranges::any_of(currentBaseMonths(), &BaseMonth::KOREKTA))
        return;
    ZDM->GetActEtat();
    ZDM->NajnKrajowa();
    ZDM->CountPodstawa();
}

// What the note's own rules tell on the way has been told when it was entered. False when a closed list has
// paid it for other days, or by another base.
bool renewCurrentNote() {
    const QScopedValueRollback told(MainVar::mainLastError);
    RADOTable &note = *ZDM->KartZasT;
    const auto terms = [&note] {
        return std::tuple(note[u"IL_DNI_ZAS"].AsInteger(), note[u"ETAT"].AsFloat(),
                          note[u"PODST_WYM_ZAS"].AsCurrency());
    };
    const auto before = terms();
    note.Edit();
    const Finally unlessPosted([&] { note.Cancel(); });
    note[u"OKRES_DO"].SetValue(note[u"OKRES_DO"].Value()); // its handler counts the days
    if (IsUmPraca(note[u"OKRES_OD"].AsDateTime()))
        renewBase(note);
    if (terms() == before)
        return true;
    if (isListClosed(note[u"X_I_L"].AsInteger()))
        return false;
    note.Post();
    return true;
}

void warnOfClosedList(const TDataSet &note) {
    const QString number = selectValue(u"SELECT [Numer] FROM LISTA WITH (NOLOCK) WHERE [X_I]=:List"_s,
                                       {{u"List"_s, note[u"X_I_L"].AsInteger()}})
                               .toString();
    WarningMsg(u"Zwolnienie od %1 jest już wypłacone na zamkniętej liście %2, którą należy skorygować."_s.arg(
        formatDateTime(u"dd-mm-yyyy", note[u"OKRES_OD"].AsDateTime()), number));
}

} // namespace

std::vector<Owner> paidByCorrection(const RADOTable &position, const std::function<Variant(QStringView)> &) {
    const RADOTable &list = *LDM->ListaT;
    if (!list[u"Korekta2"].AsBoolean())
        return {};
    return {{position[u"X_IPracownik"].AsInteger(), position[u"X_IZatrudnienie"].AsInteger(),
             list[u"Od"].AsDateTime()}};
}

void renewSickNotes(TDateTime since) {
    const std::vector<int> notes =
        selectNumbers(u"SELECT [X_I] FROM KART_ZAS WITH (NOLOCK) WHERE [X_I_HISTORII]=:Employment AND "
                      u"[OKRES_DO]>=:Since AND [X_KORZAS]=0 AND [X_ZAMIEN_NA_URLOP]=0 ORDER BY [OKRES_OD]"_s,
                      {{u"Employment"_s, worktime::employment()}, {u"Since"_s, Variant::dateTime(since)}});
    if (notes.empty() || !ZDM || PDM->DeletingZatr || PDM->DeletingPracownik || ZDM->KartZasT->Editing())
        return;
    RADOTable &cards = *ZDM->KartZasT;
    cards.Reopen();
    const PastRights rights(cards);
    const TableWalk walk(cards, {.detailsFollow = true});
    const QScopedValueRollback unasked(cards._BeforePostConfirmation, false);
    for (const int note : notes)
        if (cards.Locate(u"X_I"_s, note, {}, true) && !renewCurrentNote())
            warnOfClosedList(cards);
}
