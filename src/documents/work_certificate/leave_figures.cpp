/*
 * Works out the figures for leave, sickness and child care in a certificate of work and writes
 * them into tags of the document. setLeaveFigures has dtmTabele read its months first, then builds
 * a LeaveFigures and runs set(), whose steps each fill tags of their own. What this employment
 * adds comes from dtmTabele, ZDM and the benefit cards; what earlier ones add comes mostly from
 * work.earlier, through earlier(). Annual leave, sickness and child care share the window from the
 * member from to the last day. Children and the employment are read from the current rows of PDM,
 * which must already stand on the certified person.
 */
#include "documents/work_certificate/leave_figures.h"

#include "benefits/benefits_module.h"
#include "benefits/sickness/benefit_codes.h"
#include "documents/catalogue/built_in_document.h"
#include "documents/earnings_certificate/certificate_cells.h"
#include "documents/work_certificate/benefit_periods.h"
#include "documents/work_certificate/certificate_words.h"
#include "documents/work_certificate/leave_texts.h"
#include "foundation/rounding.h"
#include "personnel/personnel_module.h"
#include "tables/table_walk.h"
#include "worktime/calendars/day_length.h"
#include "worktime/worktime_module.h"

#include <cmath>

using namespace Qt::StringLiterals;

namespace {

constexpr int leaveNoise = -12; // places behind the point in which sums of parts of days differ

// Without this rounding a remainder such as 0.1 + 0.2 - 0.3 would not equal 0, and a test like
// daysOnDemand == 0 would print leave that nobody took.
double clean(double value) { return MyRound(value, leaveNoise); }

// Earlier employments count only where the last of them ended in the year of the certificate.
class LeaveFigures {
public:
    LeaveFigures(BuiltInDocument &document, const CertifiedWork &work)
        : document(document), work(work), words(certificateWords(work.isMan)),
          year(decodeDate(work.lastDay).year) {
        // The window opens on 1 January of the year of the last day. For a partial certificate it
        // opens with the contract if that began later: a contract from 1 March gives 1 March, one
        // from an earlier year still gives 1 January. trunc drops the time of day.
        from = encodeDate(year, 1, 1);
        if (work.isPartial)
            from = std::max(from, std::trunc(work.contract().workFrom));
    }

    void set() {
        setAnnualLeave();
        setChildrensLeave(u"#UrlopOjcowski#", ChildLeave::paternity);
        setChildrensLeave(u"#UrlopRodzicielski#", ChildLeave::parental);
        setSickness();
        setChildCare();
        setAdditionalLeave();
        setUnpaidSickness();
    }

private:
    // Adds up one field over the earlier employments, each judged by the year of its own end. With
    // endedIn 2023, an employment that ended in December 2022 adds nothing. Without any match the
    // sum is 0.
    template <typename Value>
    Value earlier(Value EarlierEmployment::*member, int endedIn) const {
        Value sum = 0;
        for (const EarlierEmployment &employment : work.earlier)
            if (endedIn == anyYear || decodeDate(employment.to).year == endedIn)
                sum += employment.*member;
        return sum;
    }

    // An empty text is the sign for "nothing to report" and is replaced by the given phrase. Other
    // text goes out as markup just as it stands, so callers must pass it highlighted and finished.
    void setText(QStringView tag, const QString &text, QStringView whenNone) {
        document.set(tag, TagText::markup(text.isEmpty() ? highlighted(whenNone.toString()) : text));
    }

    // A text without days begins with a blank.
    static QString inHours(double hours) {
        // lround keeps a sum such as 7.9999999 hours at 480 minutes, where a plain cast would cut
        // it to 479.
        return MinTo8Days(int(std::lround(hours * 60)), true, true, 0).trimmed();
    }
    // GetUrlMod(0) serves as the hours of one day of leave, so at 8 hours 2.5 days become 1200
    // minutes. The hours in brackets are passed separately and not derived from the days, as both
    // are summed from their own sources.
    static QString daysAndHours(double days, double hours) {
        const int minutes = int(std::lround(GetUrlMod(0) * days * 60));
        return highlighted(u"%1 (%2)"_s.arg(MinTo8DaysEx(minutes, true, false, 0).trimmed(), inHours(hours)));
    }

    // What was carried over from earlier years is used up first.
    struct Used {
        double taken = 0, paidOut = 0;
    };
    // With 10 taken, 4 carried and 3 paid out, 6 count as taken and 3 as paid out. With 2 taken, 5
    // carried and 4 paid out, nothing counts as taken, and the 3 still left of the carried leave
    // reduce the payout to 1. Results below 0 become 0, and a negative carried amount counts as
    // none.
    static Used usedOf(double taken, double carried, double paidOut) {
        carried = std::max(carried, 0.0);
        return {clean(std::max(taken - carried, 0.0)),
                clean(std::max(taken < carried ? paidOut - (carried - taken) : paidOut, 0.0))};
    }

    void setAnnualLeave() {
        static constexpr int hoursOfDay = 8; // in which earlier employers counted
        const auto totals = dtmTabele;
        const TDateTime to = work.lastDay;
        // Earlier employments give leave on demand in days only, so their hours are reckoned at 8
        // a day: 2 earlier days and 8 hours here make 24 hours.
        const double earlierOnDemand = earlier(&EarlierEmployment::leaveOnDemandDays, year);
        const double hoursOnDemand = totals->GetGodzUrlChor(year, false, from, to);
        const double daysOnDemand =
            clean(MyRound(earlierOnDemand, -2) + totals->GetDniUrlChor(year, false, from, to, false));
        setText(u"#UrlopWypoczynkowy167_2#",
                daysOnDemand == 0
                    ? QString()
                    : daysAndHours(daysOnDemand,
                                   clean(MyRound(earlierOnDemand * hoursOfDay, -2) + hoursOnDemand)),
                words.tookNone);

        const double earlierTaken = earlier(&EarlierEmployment::leaveDays, year);
        const double earlierPaidOut = earlier(&EarlierEmployment::paidOutLeaveDays, year);
        // Days and hours pass through the same rule separately, each with its own taken, carried
        // and paid-out amounts, so one is not converted into the other.
        const Used days = usedOf(totals->GetDniUrlWyp(year, from, to), totals->GetPrzenDniUrl(year, from, to),
                                 totals->GetDniEkwiwUrl(year, from, to));
        const Used hours =
            usedOf(totals->GetGodzUrlWyp(year, from, to), totals->GetPrzenGodzUrl(year, from, to),
                   totals->GetGodzEkwiwUrl(year, from, to));
        const double allDays = clean(earlierTaken + days.taken + earlierPaidOut + days.paidOut +
                                     totals->GetDniUrlChor(year, false, from, to, true));
        // Only the earlier days are multiplied by 8, as the other terms are hours already: 5 days
        // taken and 1 paid out earlier add 48.
        const double allHours =
            clean(hoursOfDay * (earlierTaken + earlierPaidOut) + hours.taken + hours.paidOut + hoursOnDemand);
        const QString text = allDays > 0 ? daysAndHours(allDays, allHours) : QString();
        setText(u"#UrlopWypoczynkowy#", text, words.tookNone);
        setText(u"#UrlopWypoczynkowy_2#", text, words.tookNone);
    }

    // --- Leave for children

    // Those of an employer before, and those that were entered without a request, stand on benefit cards.
    QStringList childrensLeaveOnCards(std::initializer_list<int> kinds) const {
        // Makes one entry per period on the cards, so two periods for the same child stay two
        // entries. It may move the cursor of the children table through nameOfOwnChild.
        QStringList entries;
        for (const auto &periods : {earlierBenefits, benefitsWithoutRequest})
            for (const int kind : kinds)
                for (const CertifiedBenefit &period : periods(work, kind)) {
                    // Both ends count, so the 3rd to the 16th is 14 days. A period that ends
                    // before it begins gives 0 or less and is dropped below.
                    const int days = int(std::trunc(period.to) - std::trunc(period.from)) + 1;
                    // Child 0 means that the card names no child: the entry stays, without a name.
                    // A child that is not found, or is not an own one, gives nullopt and the whole
                    // entry is dropped.
                    const auto child =
                        period.child == 0 ? std::optional(QString()) : nameOfOwnChild(period.child);
                    if (days > 0 && child)
                        entries += highlighted(daysText(days) +
                                               (child->isEmpty() ? QString() : u" (%1)"_s.arg(*child)));
                }
        return entries;
    }

    static QString nameOfCurrentChild() {
        return u"%1 %2"_s.arg(PDM->DzieciT[u"Imie"].AsString().trimmed(),
                              PDM->DzieciT[u"Nazwisko"].AsString().trimmed());
    }
    // Locate leaves the table on the row it found, and both the test of Rodzaj and the name are
    // read from there. The order of the two conditions therefore matters.
    static std::optional<QString> nameOfOwnChild(int ide) {
        static constexpr int ownChild = 0; // Rodzaj
        return PDM->DzieciT->Locate(u"X_I"_s, ide) && PDM->DzieciT[u"Rodzaj"].AsInteger() == ownChild
                   ? std::optional(nameOfCurrentChild())
                   : std::nullopt;
    }

    // Judges the current row of the children table by the age limit on the last day of work. A
    // child without a date of birth is kept.
    bool canHaveHadLeave(ChildLeave::Kind kind) const {
        const TDateTime born = PDM->DzieciT[u"Data_urodzenia"].AsDateTime();
        if (born == 0)
            return true;
        static constexpr int monthsOfPaternity = 24, monthsOfParental = 72;
        if (kind == ChildLeave::paternity)
            return addMonths(born, monthsOfPaternity) >= work.lastDay;
        // Parental leave runs to the end of the calendar year in which the limit falls: a child
        // born on 10 May 2018 reaches 72 months on 10 May 2024 and counts up to 31 December 2024.
        // Paternity leave above ends with the exact day.
        return encodeDate(decodeDate(addMonths(born, monthsOfParental)).year, 12, 31) >= work.lastDay;
    }

    QString leaveForCurrentChild(ChildLeave::Kind kind) const {
        const ChildLeaveTaken taken =
            ZDM->GetDniUrlopOjcowskiRodzicielski(kind, PDM->DzieciT[u"X_I"].AsInteger(), work.lastDay);
        if (taken.days <= 0)
            return {};
        // The bracket opened here is closed only in the return statement, after the child's name,
        // so that the parental wording can still be put between them.
        QString text = html(u"%1 (w %2"_s.arg(daysText(taken.days), partsText(taken.IloscCzesci)));
        if (kind == ChildLeave::parental)
            text +=
                html(taken.artykul) + u" w tym na podstawie art 182 <sup>1c</sup> §3 Kodeksu pracy w %1 %2"_s
                                          .arg(taken.IloscCzesciArt821c)
                                          .arg(taken.IloscCzesciArt821c == 1 ? u"części" : u"częściach");
        // Both values go into one call of arg, which replaces them in a single pass. In chained
        // calls a percent sign with a digit inside the first text would be taken for a
        // placeholder.
        return u"#AON#%1 - %2)#AOF#"_s.arg(text, html(nameOfCurrentChild() + taken.InneDzieci));
    }

    void setChildrensLeave(QStringView tag, ChildLeave::Kind kind) {
        if (kind == ChildLeave::paternity && !work.isMan)
            return setText(tag, {}, CertificateWords::notApplicable);
        const TableWalk children(*PDM->DzieciT);
        // The cards are read before the loop starts, because looking up a child's name moves the
        // same cursor that the loop walks with.
        QStringList entries =
            kind == ChildLeave::paternity
                ? childrensLeaveOnCards({BenefitAbsence::paternity})
                : childrensLeaveOnCards(
                      {BenefitAbsence::parental60, BenefitAbsence::parental80, BenefitAbsence::parental100});
        for (PDM->DzieciT->First(); !PDM->DzieciT->Eof(); PDM->DzieciT->Next())
            if (canHaveHadLeave(kind))
                if (const QString entry = leaveForCurrentChild(kind); !entry.isEmpty())
                    entries += entry;
        setText(tag, entries.join(u"<br>"_s), words.tookNone);
    }

    // --- Other days

    static QString countOfDays(int days) {
        // Zero gives an empty text, which setText turns into the phrase for none. Only the number
        // is highlighted, not the word after it.
        return days == 0 ? QString()
                         : highlighted(QString::number(days)) + (days == 1 ? u" dzień"_s : u" dni"_s);
    }

    void setSickness() {
        ZDM->GetKartaToBufor();
        int days = earlier(&EarlierEmployment::sicknessDays, year) + ZDM->GetDniChorNP(from, work.lastDay);
        for (const int kind :
             {BenefitKind::sickPay80, BenefitKind::sickPay100, BenefitKind::sickPayForAccident})
            days += ZDM->GetDniChor(kind, from, work.lastDay);
        setText(u"#WynagrodzenieChorobowe#", countOfDays(std::max(days, 0)), words.wasNot);
    }

    // The flag Url_dzieck_godz of the current employment decides whether child care is written as
    // days, counted by the code of the work card, or as hours.
    void setChildCare() {
        static constexpr int childCareDay = 14; // code of the work card
        const int earlierCare = earlier(&EarlierEmployment::childCare, year);
        if (!PDM->ZatrT[u"Url_dzieck_godz"].AsBoolean())
            return setText(
                u"#UrlopNadDzieckiem#",
                countOfDays(earlierCare + dtmTabele->GetDaysOdDo(from, work.lastDay, childCareDay, 0, false)),
                words.tookNone);
        const double hours = dtmTabele->GetGodzUrlNDzieck(year, from, work.lastDay) + earlierCare;
        setText(u"#UrlopNadDzieckiem#", hours == 0 ? QString() : highlighted(inHours(hours)), words.tookNone);
    }

    // The covered employments count whatever their year.
    void setAdditionalLeave() {
        const double taken = dtmTabele->GetGodzUrlDod(year),
                     carried = std::max(dtmTabele->GetPrzenGodzUrlDod(year), 0.0);
        // Leave carried over is used up first here as well, and earlier days count 8 hours each:
        // 20 hours taken with 8 carried and 1 earlier day make 12 + 8 = 20.
        const double hours = clean(std::max(taken - carried, 0.0)) +
                             8 * earlier(&EarlierEmployment::additionalLeaveDays, anyYear);
        QStringList entries;
        // 750 minutes are written as "12 godz. 30 min."; full hours leave out the minutes.
        if (const int minutes = int(std::lround(hours * 60)); minutes > 0) {
            const QString rest = minutes % 60 == 0 ? QString() : u" %1 min."_s.arg(minutes % 60);
            entries +=
                highlighted(u"%1 (%2 godz.%3)"_s.arg(MinTo8Days(minutes, true, false, GetUrlMod(0)).trimmed())
                                .arg(minutes / 60)
                                .arg(rest));
        }
        // Benefits entered as text share the tag with the additional leave, so the phrase for none
        // appears only if there is neither leave nor such a text.
        for (const EarlierEmployment &employment : work.earlier)
            if (!employment.benefits.isEmpty())
                entries += highlighted(employment.benefits);
        if (const QString &benefits = work.contract().benefits; !benefits.isEmpty())
            entries += highlighted(benefits);
        setText(u"#DodatkowyUrlop#", entries.join(u", "_s), words.tookNone);
    }

    void setUnpaidSickness() {
        static constexpr int yearOfUnpaidSickness = 2003; // the only one in which the law knew it
        // The range is fixed and does not depend on the year of the certificate, so neither year
        // nor from is used here.
        const int days = ZDM->GetDniChorNP(encodeDate(yearOfUnpaidSickness, 1, 1),
                                           encodeDate(yearOfUnpaidSickness, 12, 31)) +
                         earlier(&EarlierEmployment::unpaidSicknessDays, yearOfUnpaidSickness);
        setText(u"#DniChoroboweNiepłatne#", days == 0 ? QString() : highlighted(QString::number(days)),
                CertificateWords::none);
    }

    static constexpr int anyYear = 0;
    BuiltInDocument &document;
    const CertifiedWork &work;
    const CertificateWords words;
    const int year;
    TDateTime from = 0;
};

} // namespace

void setLeaveFigures(BuiltInDocument &document, const CertifiedWork &work) {
    const DateParts end = decodeDate(work.lastDay);
    static constexpr int allMonths = 720;
    // Must come before the figures are worked out, since LeaveFigures asks dtmTabele for its
    // totals. The 720 months, 60 years, end with the month of the last day.
    dtmTabele->CzytajLastRok(end.year, end.month, allMonths, false, false, false, true, true);
    LeaveFigures(document, work).set();
}
