#include "benefits/sickness/examination_reminder.h"

#include "benefits/sickness/benefit_kinds.h"
#include "benefits/sickness/late_terms.h"
#include "foundation/window_message_numbers.h"
#include "main/data.h"
#include "personnel/detail_rows.h"
#include "personnel/personnel_module.h"
#include "platform/system/code_page_1250.h"
#include "platform/system/format_date.h"
#include "platform/system/window_messages.h"
#include "tables/rows_by_sql.h"
#include "worktime/work_context.h"

using namespace Qt::StringLiterals;

namespace {

constexpr int daysWithoutExamination = 30;

bool isOwnIllness(const CountedCard &card) {
    return !isForBirth(card.R_NIEOB) &&
           !isOneOf(card.RIP_ZASILKU, {BenefitKind::childCare, BenefitKind::familyCare});
}

std::vector<CountedCard> cardsOfEmployment() {
    std::vector<CountedCard> cards;
    for (const TDataSet &row : selectRows(
             u"SELECT [OKRES_OD], [OKRES_DO], [R_NIEOB], [RIP_ZASILKU] FROM KART_ZAS WITH (NOLOCK) WHERE %1 "
             u"AND [R_NIEOB]<>12 AND [Kwarantanna]=0 ORDER BY [OKRES_OD] DESC, [X_I] DESC"_s.arg(
                 countedNotes),
             {{u"Employment"_s, worktime::employment()}}))
        cards.push_back({.from = row[u"OKRES_OD"].AsDateTime(),
                         .to = row[u"OKRES_DO"].AsDateTime(),
                         .R_NIEOB = row[u"R_NIEOB"].AsInteger(),
                         .RIP_ZASILKU = row[u"RIP_ZASILKU"].AsInteger()});
    return cards;
}

TDateTime notAtWeekend(TDateTime day) {
    constexpr int sunday = 1, saturday = 7;
    while (isOneOf(dayOfWeek(day), {saturday, sunday}))
        ++day;
    return day;
}

QString asText(TDateTime date) { return formatDateTime(u"dd-mm-yyyy", date); }

} // namespace

int daysAwayAtOnce(std::span<const CountedCard> latestFirst, const CountedCard &current) {
    if (latestFirst.empty())
        return 0;
    int days = isOwnIllness(current) ? latestFirst.front().days() : 0;
    for (size_t i = 1; i < latestFirst.size() && days <= daysWithoutExamination; ++i) {
        const CountedCard &later = latestFirst[i - 1], &card = latestFirst[i];
        if (card.to + 1 != later.from || !SameRN(later.R_NIEOB, card.R_NIEOB, current.from) ||
            !isOwnIllness(card))
            break;
        days += card.days();
    }
    return days;
}

void remindOfExamination(const RADOTable &card) {
    constexpr int basicExamination = 0;
    if (DM->PMainHandle == 0 || !DM->ReadUserIniBool(u"Karta zasiłkowa"_s, u"PB"_s, true))
        return;
    PDM->BadaniaT->Reopen();
    const DetailRows examinations(*PDM->BadaniaT, u"Data_badan, X_I"_s);
    const auto *const latest = examinations.last(
        [](const DetailRows::Row &row) { return row[u"Rodzaj"].toInt() == basicExamination; });
    const std::vector<CountedCard> cards = cardsOfEmployment();
    if (!latest || cards.empty())
        return;
    const TDateTime due = (*latest)[u"Termin_badan"].toDateTime(), back = notAtWeekend(cards.front().to);
    const int days = daysAwayAtOnce(cards, {.from = card[u"OKRES_OD"].AsDateTime(),
                                            .R_NIEOB = card[u"R_NIEOB"].AsInteger(),
                                            .RIP_ZASILKU = card[u"RIP_ZASILKU"].AsInteger()});
    if (due <= back || days <= daysWithoutExamination)
        return;
    const QByteArray text = toCodePage1250(
        u"%1\r\nU pracownika %2\r\nwykryto niebecność ciągłą ponad 30 dni (%3 dni).\r\nPo powrocie z "
        u"nieobecności,\r\npracownik powinien przejść badania kontrolne.\r\nObecny termin badań okresowych: %4"_s
            .arg(asText(back), PDM->PracownikT[u"Nazwisko_Imie"].AsString(), QString::number(days),
                 asText(due)));
    const qint64 chosen =
        sendWindowMessage(DM->PMainHandle, examinationMessage, reinterpret_cast<qint64>(text.constData()));
    if (chosen <= 0)
        return;
    updateRow(*PDM->BadaniaT, (*latest)[u"X_I"].toInt(),
              {{u"Termin_badan"_s, Variant::dateTime(TDateTime(chosen))}});
    showChanges(*PDM->BadaniaT);
}
