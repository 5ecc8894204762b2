/*
 * Turns one benefit card into the pieces to be stored and gathers warnings for the user on the
 * way. A part that has been paid is set aside first; the remainder is cut at the month's end and
 * shortened by the limits, and only then do the pieces get their benefit, which may cut them
 * again. The pieces in the result are the shared state: what counts before a piece is worked out
 * anew from the history and the pieces in front of it, so they are dealt with from first to last.
 */
#include "benefits/sickness/card_split.h"

#include "benefits/sickness/benefit_kinds.h"
#include "foundation/law.h"
#include "worktime/cards/card_month.h"

using namespace Qt::StringLiterals;

namespace {

// Asked for only in raiseAfter90Days, before it cuts; changing the benefit of a whole piece needs
// no room.
constexpr size_t mostPieces = 3;
const QString endsEarlier = u" Zwolnienie zostanie zakończone wcześniej."_s;

// --- The limits

// One piece of the card, with the days of all before it.
struct Tested {
    // Refers into the vector of pieces: what one limit cuts is seen at once by the next, but the
    // reference dangles as soon as a piece is added or removed.
    const TNoweZwolnienie &piece;
    const BenefitHistory &before;

    bool is(std::initializer_list<int> kinds) const { return isOneOf(piece.R_NIEOB, kinds); }
    bool isUnder270() const { return isSickness(piece.R_NIEOB) && hasLongerLimit(piece.KC1, piece.KC2); }
    bool isUnder182() const { return isSickness(piece.R_NIEOB) && !hasLongerLimit(piece.KC1, piece.KC2); }
};

// One row serves twice: applyLimit shortens a piece where the rest earns nothing, and fixBenefit
// changes the benefit where the row names one for the rest. Lambdas without captures turn into
// plain function pointers, so the table can be constexpr.
struct Limit {
    int days;
    QStringView name; // as the warning says it
    int (*used)(const BenefitHistory &);
    bool (*concerns)(const Tested &);
    int benefit = BenefitKind::none, benefitOfRest = BenefitKind::none; // none: the rest earns nothing
};

// Kept out of the table because testLimits also asks whether exactly these days are used up, and
// may then drop the piece.
constexpr Limit limitOf182 = {182, u"182 dni", [](const BenefitHistory &h) { return h.DniCiagle182; },
                              [](const Tested &t) { return t.isUnder182(); }};

// Each cuts what the ones before it have left.
constexpr Limit furtherLimits[] = {
    {270, u"270 dni", [](const BenefitHistory &h) { return h.DniCiagle270; },
     [](const Tested &t) { return t.isUnder270(); }},
    {90, u"90 dni rehabilitacji", [](const BenefitHistory &h) { return h.DniRehabilit; },
     [](const Tested &t) { return t.is({BenefitAbsence::rehabilitation}); }, BenefitKind::rehabilitation90,
     BenefitKind::rehabilitation75},
    {60, u"60 dni opieki nad chorym dzieckiem", [](const BenefitHistory &h) { return h.DniOpieki; },
     [](const Tested &t) { return t.is({BenefitAbsence::childCare}); }},
    {14, u"14 dni opieki nad innymi członkami rodziny",
     [](const BenefitHistory &h) { return h.DniOpiekiInne; },
     [](const Tested &t) { return t.is({BenefitAbsence::familyCare}); }},
    {60, u"60 dni opieki", [](const BenefitHistory &h) { return h.DniOpieki + h.DniOpiekiInne; },
     [](const Tested &t) {
         // Both kinds of care share these days: 50 for a sick child and 8 for others in the family
         // leave 2, though each has more left under its own row.
         return t.is({BenefitAbsence::childCare, BenefitAbsence::familyCare});
     }},
    {33, u"33 dni zasiłku chorobowego 80% za pobyt w szpitalu dla pracownika powyżej 50 lat",
     [](const BenefitHistory &h) { return h.DniWynSzpChor; },
     [](const Tested &t) {
         // Goes by the first day of the piece, not of the card, so the part in the second month
         // may fall outside this limit.
         return t.before.Prac50 && t.piece.OKRES_OD < hospitalAt80From && t.is({BenefitAbsence::hospital});
     }},
};

// Good for one card, as split moves the result out. The history and the options are held by
// reference and must outlive it.
class Splitter {
public:
    Splitter(const BenefitHistory &before, const SplitOptions &options) : before(before), options(options) {}

    SplitCard split(TNoweZwolnienie card) {
        if (options.paidUntil != 0) {
            result.pieces = {card};
            if (card.OKRES_DO <= options.paidUntil)
                return std::move(result);
            // Paid until the 12th, a card from the 1st to the 20th keeps 1-12 as it was entered,
            // and only 13-20 goes through the steps below.
            result.pieces.front().OKRES_DO = options.paidUntil;
            card.OKRES_OD = options.paidUntil + 1;
        }
        // 1 when a paid piece stands in front, else 0; the steps below start here and so leave the
        // paid piece alone.
        const size_t first = result.pieces.size();
        const bool twoMonths = splitAtMonthEnd(card);
        if (result.pieces.size() > first) // else a limit leaves nothing behind what was paid
            fixBenefit(first);
        if (twoMonths && result.pieces.size() > first + 1)
            fixBenefit(first + 1);
        return std::move(result);
    }

private:
    void warn(const QString &text) { result.warnings += text; }
    void warnOfLimit(QStringView name, const QString &consequence = {}) {
        warn(u": Przekroczony limit %1.%2"_s.arg(name, consequence));
    }

    bool splitAtMonthEnd(TNoweZwolnienie card) {
        const CardMonth first = CardMonth::of(card.OKRES_OD), last = CardMonth::of(card.OKRES_DO);
        const size_t index = result.pieces.size();
        result.pieces.push_back(card);
        // A card that spans more than two months stays in one piece here, like one that lies in a
        // single month.
        if (last != first.plus(1)) {
            testLimits(index);
            return false;
        }
        warn(u": Zwolnienie na przełomie miesiąca. Wpis zostanie rozbity."_s);
        result.pieces.back().OKRES_DO = first.last();
        // When a limit ends the benefit in the first month, the second gets no piece: with 175 of
        // 182 days used, 20 January to 10 February shrinks to 20-26 January.
        if (testLimits(index))
            return false;
        card.OKRES_OD = last.first();
        result.pieces.push_back(card);
        testLimits(index + 1);
        return true;
    }

    // What was counted before the card, and the days of its earlier pieces.
    BenefitHistory countedBefore(size_t index) const {
        BenefitHistory counted = before;
        for (size_t i = 0; i < index; ++i) {
            const TNoweZwolnienie &piece = result.pieces[i];
            const int days = piece.days(), kind = piece.R_NIEOB;
            for (int *const run : {&counted.DniCiagle182, &counted.DniCiagle270, &counted.DniRehabilit,
                                   &counted.DniCiagle30, &counted.DniCiagle120})
                *run += days;
            const bool unpaid = kind == BenefitAbsence::otherUnpaid;
            // Reads the benefit of the earlier piece, so fixBenefit has to settle that one before
            // it turns to the next.
            if (isPaidByEmployer(piece.RIP_ZASILKU) || unpaid)
                counted.DniWynagrChor += days;
            if (isOrdinarySickness(kind) || unpaid) {
                counted.DniWynSzpChor += days;
                counted.DniCiagleChor80 += days;
            }
            if (kind == BenefitAbsence::childCare)
                counted.DniOpieki += days;
            if (kind == BenefitAbsence::familyCare)
                counted.DniOpiekiInne += days;
        }
        return counted;
    }

    // --- Limits. True when the benefit ends with this piece

    bool testLimits(size_t index) {
        const BenefitHistory counted = countedBefore(index);
        const Tested tested{result.pieces[index], counted};
        if (isRehabilitation(tested.piece.R_NIEOB))
            adjust(index);
        bool ends = applyLimit(limitOf182, index, counted);
        // Nothing is left for this piece. A sole piece stays, since the result holds at least one;
        // a further one is dropped: with 176 days used, 26-31 January fills the limit and the
        // February piece goes. The return must follow pop_back directly, as tested refers to the
        // removed piece.
        if (counted.DniCiagle182 == limitOf182.days && tested.isUnder182()) {
            ends = true;
            if (result.pieces.size() > 1) {
                warnOfLimit(limitOf182.name, endsEarlier);
                result.pieces.pop_back();
                return true;
            }
        }
        // The call stands before the || so that a limit that has ended the benefit doesn't keep
        // the later ones from being applied.
        for (const Limit &limit : furtherLimits)
            ends = applyLimit(limit, index, counted) || ends;
        tellOfLongIncapacity(tested);
        return ends;
    }

    bool applyLimit(const Limit &limit, size_t index, const BenefitHistory &counted) {
        TNoweZwolnienie &piece = result.pieces[index];
        if (!limit.concerns({piece, counted}))
            return false;
        const int used = limit.used(counted), over = used + piece.days() - limit.days;
        if (used >= limit.days) {
            warnOfLimit(limit.name);
            return false;
        }
        // Where the rest earns another benefit the dates stay, and fixBenefit makes the cut.
        if (over <= 0 || limit.benefitOfRest != BenefitKind::none)
            return false;
        warnOfLimit(limit.name, endsEarlier);
        // With 55 of 60 days used, a piece of 8 days is 3 over and keeps 5.
        piece.OKRES_DO -= over;
        return true;
    }

    // The base of the rehabilitation benefit follows the wages, also when the half year of illness was spent
    // in another job. The index of its first day holds for all of it.
    void adjust(size_t index) {
        const TNoweZwolnienie &first = result.pieces.front();
        double &factor = result.pieces[index].WSP_WALOR; // somebody may have entered one that isn't known yet
        // A later piece takes the index of the card's first one, the first takes that of the
        // history. Only when this gives none is adjustmentIndex called, which must then be set, as
        // an empty std::function throws. If it gives none either, the entered factor stays and
        // decides the text.
        const double begun = index > 0 ? first.WSP_WALOR : before.LastWSP_WALOR,
                     known = begun > 0 ? begun : options.adjustmentIndex(first.OKRES_OD);
        if (known > 0)
            factor = known;
        const QStringView consequence =
            factor > 100 ? u"zostanie zwaloryzowane."
            : factor > 0 ? u"nie zostanie zwaloryzowane, ponieważ wskaźnik nie przekracza 100%."
                         : u"nie zostanie zwaloryzowane, ponieważ brak wskaźnika waloryzacji.";
        warn(u": Przekroczony limit dni do waloryzacji. Zwolnienie %1"_s.arg(consequence));
    }

    void tellOfLongIncapacity(const Tested &tested) {
        if (!isIncapacity(tested.piece.R_NIEOB))
            return;
        const auto reaches = [&](int used, int from, int to) {
            return used + tested.piece.days() >= from && used + tested.piece.days() <= to;
        };
        // The last date comes from the history alone, so this tells only of a piece that follows
        // the earlier card without a gap. 25 days and a piece of 10 make 35, which is told; 55 and
        // 10 are past the range.
        if (options.tellsOf30Days && tested.piece.OKRES_OD == before.LastDateDo + 1 &&
            reaches(tested.before.DniCiagle30, 30, 60))
            warnOfLimit(u"30 dni");
        if (options.tellsOf200Days && reaches(tested.before.DniCiagle120, 200, 250))
            warnOfLimit(u"200 dni");
    }

    // --- Kinds of benefit

    void fixBenefit(size_t index) {
        const BenefitHistory counted = countedBefore(index);
        // A copy, since changeAfter may insert into the vector and so move its elements.
        const TNoweZwolnienie piece = result.pieces[index];
        const int kind = piece.R_NIEOB;
        const TDateTime cardStart = result.pieces.front().OKRES_OD;
        const int byInsurer = RIPFromRNZas(kind, cardStart, counted);
        const int benefit = index == 0 ? RIPFromRN(kind, piece.OKRES_OD, cardStart, counted)
                                       : result.pieces.front().RIP_ZASILKU;
        result.pieces[index].RIP_ZASILKU = benefit;

        // With 33 days for the employer and 30 of them used, a piece of 10 days keeps 3 and the
        // other 7 get the insurer's benefit.
        const int left = counted.DNI_ZUS - counted.DniWynagrChor; // for the employer to pay
        if (isSickness(kind) &&
            (left <= 0 || (kind != BenefitAbsence::accident && isPaidByEmployer(benefit))))
            changeAfter(left, index, u"%1 dni"_s.arg(counted.DNI_ZUS),
                        RIPFromRN(kind, piece.OKRES_OD, cardStart, counted), byInsurer);
        for (const Limit &limit : furtherLimits)
            if (limit.benefit == benefit && limit.concerns({piece, counted}))
                changeAfter(limit.days - limit.used(counted), index, limit.name, benefit,
                            limit.benefitOfRest);
        raiseAfter90Days(index, counted, byInsurer);
    }

    // When the days end just with the piece, nothing changes here; a later piece finds them used
    // up through countedBefore.
    void changeAfter(int days, size_t index, QStringView name, int benefit, int benefitOfRest) {
        if (days <= 0) {
            result.pieces[index].RIP_ZASILKU = benefitOfRest;
        } else if (days < result.pieces[index].days()) {
            warnOfLimit(name, u" Zwolnienie zostanie rozbite."_s);
            cut(index, days, benefit, benefitOfRest);
        }
    }

    // Until 2005 sickness was paid in full from its 91st day.
    void raiseAfter90Days(size_t index, const BenefitHistory &counted, int byInsurer) {
        const CardMonth month = CardMonth::of(result.pieces[index].OKRES_OD);
        if (counted.LastChor80Date >= benefitsOf2005From || !before.CiaglyFakt ||
            !isOrdinarySickness(result.pieces[index].R_NIEOB))
            return;
        int left = 90 - counted.DniCiagleChor80;
        for (size_t i = index; i < result.pieces.size(); ++i) { // the employer's days may have cut the piece
            if (CardMonth::of(result.pieces[i].OKRES_OD) != month)
                return;
            // Taken before the cut: with 4 days left, a piece of 10 brings left to -6, so its
            // rest, next in the loop, also counts as past the 90 days.
            const int days = result.pieces[i].days();
            if (left <= 0 || result.pieces.size() < mostPieces)
                changeAfter(left, i, u"90 dni", byInsurer, BenefitKind::sickness100);
            left -= days;
        }
    }

    // The piece keeps so many days. What follows, also in the next month, earns another benefit.
    void cut(size_t index, int days, int benefit, int benefitOfRest) {
        // Needs days above 0 and below the piece's length, which changeAfter sees to, so neither
        // side is empty: 3 days of 1-10 give 1-3 and 4-10.
        TNoweZwolnienie rest = result.pieces[index];
        rest.OKRES_OD += days;
        result.pieces[index].OKRES_DO = rest.OKRES_OD - 1;
        result.pieces[index].RIP_ZASILKU = benefit;
        result.pieces.insert(result.pieces.begin() + std::ptrdiff_t(index) + 1, rest);
        for (size_t i = index + 1; i < result.pieces.size(); ++i)
            result.pieces[i].RIP_ZASILKU = benefitOfRest;
    }

    const BenefitHistory &before;
    const SplitOptions &options;
    SplitCard result;
};

} // namespace

SplitCard splitCard(const TNoweZwolnienie &card, const BenefitHistory &before, const SplitOptions &options) {
    return Splitter(before, options).split(card);
}
