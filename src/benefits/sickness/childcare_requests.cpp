/*
 * Checks the requests for leave that an employee files for a child, and turns approved ones into
 * benefit cards. Before a post the entry itself is tested first, since the later checks against
 * employment, other registers and limits rely on its dates and kind; any of them stops the post by
 * raising an exception. After the post the periods of the leave are worked out and inserted as
 * cards that carry the request's X_I. That link is what later makes an edit ask for confirmation
 * and a delete fail. Apart from this, the leave taken up to a given day is summed up for
 * certificates.
 */
#include "benefits/sickness/childcare_requests.h"

#include "benefits/benefits_module.h"
#include "benefits/person_label.h"
#include "benefits/sickness/benefit_codes.h"
#include "benefits/sickness/overlaps.h"
#include "foundation/dates/calendar_dates.h"
#include "foundation/lib_general.h"
#include "foundation/messages.h"
#include "foundation/window_message_numbers.h"
#include "hr/registers/approval_stamp.h"
#include "personnel/personnel_module.h"
#include "platform/system/finally.h"
#include "platform/system/format_date.h"
#include "tables/new_row.h"
#include "tables/rows_by_sql.h"
#include "tables/table_walk.h"
#include "worktime/work_context.h"

#include <QScopedValueRollback>

using namespace Qt::StringLiterals;

namespace {

// The tail of a query, to be put behind its column list; whoever uses it must bind :Child and
// :Own. Leaving out the own row keeps a request that is edited from colliding with its stored
// self.
const QString otherOfChild =
    u"FROM DZIECI_WNIOSKIURL WITH (NOLOCK) WHERE [X_I_DZIECKA]=:Child AND [X_I]<>:Own"_s;

// Cards that such requests make themselves are in nobody's way.
QString cardsOfOtherKinds(int kind) {
    // Ends a WHERE clause, so it must come after an AND. For paternity leave only kind 11 is
    // passed over; for the rest 14, 15 and 19 are.
    return kind == ChildLeave::paternity ? u"[R_NIEOB]<>11"_s : u"[R_NIEOB] NOT IN (14, 15, 19)"_s;
}

// Takes the open table as well as a row of a query, provided that the query selects all four
// columns.
ChildLeaveRequest requestIn(const TDataSet &row) {
    return {.DATA_OD = row[u"DATA_OD"].AsDateTime(),
            .DATA_DO = row[u"DATA_DO"].AsDateTime(),
            .WYMIAR = row[u"WYMIAR"].AsInteger(),
            .RODZAJ_ZAS = row[u"RODZAJ_ZAS"].AsInteger()};
}

// Whom the law counts as born at one birth: also a day apart.
QString bornTogetherWith(int child) {
    RADOTable &family = *PDM->DzieciT;
    const TableWalk walk(family);
    QString names;
    // Without the child or its date of birth there is nothing to compare with, and the result is
    // empty.
    if (!family.Locate(u"X_I"_s, child) || family[u"Data_urodzenia"].IsNull())
        return names;
    const TDateTime birth = family[u"Data_urodzenia"].AsDateTime();
    // Compares dates both ways: for a child born on 31 March, one of 1 April is named and one of 2
    // April isn't. Each name brings its own leading comma, so the text can follow another name
    // directly.
    for (family.First(); !family.Eof(); family.Next())
        if (family[u"X_I"].AsInteger() != child && !family[u"Data_urodzenia"].IsNull() &&
            std::abs(family[u"Data_urodzenia"].AsDateTime() - birth) <= 1)
            names += u", %1 %2"_s.arg(family[u"Imie"].AsString().trimmed(),
                                      family[u"Nazwisko"].AsString().trimmed());
    return names;
}

} // namespace

ChildcareRequests::ChildcareRequests() {
    RADOTable &requests = *DzieciWnioskiUrlT;
    requests.BeforeOpen = [&requests](TDataSet &) { requests.CreateTable(false); };
    requests.OnNewRecord =
        newRow({.usually = [](TDataSet &request) { request[u"ZAS_AUTO"].SetAsBoolean(false); },
                .always = [](TDataSet &request) { request[u"STATUS"].SetAsInteger(statusApproved); }});
    requests.BeforePost = handler(this, &ChildcareRequests::DzieciWnioskiUrlTBeforePost);
    requests.AfterPost = handler(this, &ChildcareRequests::DzieciWnioskiUrlTAfterPost);
    // An edit of a request with cards is left to the user, with No as the default answer; a delete
    // is refused outright below.
    requests.BeforeEdit = [this](TDataSet &) {
        if (isOnCard())
            confirmOrAbort(u"W karcie zasiłkowej istnieją wpisy powiązane z tym urlopem.\r\nKontynuować ?"_s,
                           buttonsYesNo | defaultNo);
    };
    requests.BeforeDelete = [this](TDataSet &request) {
        if (isOnCard())
            Lib::RaiseException(u"W karcie zasiłkowej istnieją wpisy powiązane z tym urlopem"_s);
        // Kept for AfterDelete, when the deleted row can no longer be asked for its number.
        LastX_I_Wniosku = request[u"X_I"].AsInteger();
    };
    // Cards that were linked when BeforeDelete looked have stopped the delete, so this only
    // loosens links made after that.
    requests.AfterDelete = [this](TDataSet &) {
        changeRows(u"UPDATE KART_ZAS SET [X_I_WNIOSKU]=0, [X_I_DZIECKA]=0 WHERE [X_I_WNIOSKU]=:Request"_s,
                   {{u"Request"_s, LastX_I_Wniosku}});
    };
    requests.AfterScroll = [](TDataSet &) { worktime::tellWindow(*PDM->DzieciT, childcareRequestMessage); };
}

ChildLeaveRequest ChildcareRequests::currentRequest() const { return requestIn(*DzieciWnioskiUrlT); }

// Whatever their state: a rejected one blocks its days too.
std::vector<ChildLeaveRequest> ChildcareRequests::otherRequests(int kind, bool onlyEarlier) const {
    // Sorted by first day. With onlyEarlier the bound is the first day of the current request, and
    // one that begins on that same day is left out; otherwise MAX_DATE lets later ones in too.
    return readAll(
        selectRows(u"SELECT [DATA_OD], [DATA_DO], [WYMIAR], [RODZAJ_ZAS] %1 AND [RODZAJ_URL]=:Kind AND "
                   u"[DATA_OD]<:Before ORDER BY [DATA_OD], [X_I]"_s.arg(otherOfChild),
                   {{u"Child"_s, DzieciWnioskiUrlT[u"X_I_DZIECKA"].AsInteger()},
                    {u"Own"_s, DzieciWnioskiUrlT[u"X_I"].AsInteger()},
                    {u"Kind"_s, kind},
                    {u"Before"_s,
                     onlyEarlier ? DzieciWnioskiUrlT[u"DATA_OD"].Value() : Variant::dateTime(MAX_DATE)}}),
        requestIn);
}

// Looks for the link alone, whatever the employment or the kind of the card.
bool ChildcareRequests::isOnCard() const {
    return !selectValue(u"SELECT TOP 1 [X_I] FROM KART_ZAS WITH (NOLOCK) WHERE [X_I_WNIOSKU]=:Request"_s,
                        {{u"Request"_s, DzieciWnioskiUrlT[u"X_I"].AsInteger()}})
                .isNull();
}

// --- What a post is held against

void ChildcareRequests::DzieciWnioskiUrlTBeforePost() {
    // Has to come first: it makes sure that the kind and both dates are filled in, and the checks
    // below read them without asking.
    checkEntry();
    if (PDM->PracownikT[u"Umowa_o_prace"].AsBoolean())
        checkEmploymentDates();
    if (DzieciWnioskiUrlT[u"ZAS_AUTO"].AsBoolean() &&
        DzieciWnioskiUrlT[u"STATUS"].AsInteger() != statusRejected) // else it gets no card
        checkOtherRegisters();
    // Comes last, as it may show a note, which should appear only when nothing else can refuse the
    // post.
    checkLimits();
}

void ChildcareRequests::checkEntry() const {
    // Asks for null only, so a 0 that was entered counts as given.
    const auto lacks = [this](QStringView column) { return DzieciWnioskiUrlT->FieldByName(column).IsNull(); };
    if (lacks(u"RODZAJ_URL"))
        Lib::RaiseException(u"Proszę podać rodzaj urlopu"_s);
    const int kind = DzieciWnioskiUrlT[u"RODZAJ_URL"].AsInteger();
    if (kind == ChildLeave::paternity && !PDM->PlecPracownika())
        Lib::RaiseException(u"Urlop ojcowski przysługuje wyłącznie ojcu dziecka "_s);
    if (lacks(u"DATA_WNIOSKU"))
        Lib::RaiseException(u"Proszę podać datę wniosku"_s);
    if (lacks(u"DATA_OD") || lacks(u"DATA_DO"))
        Lib::RaiseException(u"Proszę podać daty od .. do"_s);
    const ChildLeaveRequest request = currentRequest();
    // Equal dates pass: that is a leave of one day.
    if (request.DATA_DO < request.DATA_OD)
        Lib::RaiseException(u"Data od nie może być większa od daty do"_s);
    if (kind == ChildLeave::parental && lacks(u"RODZAJ_ZAS"))
        Lib::RaiseException(u"Proszę podać procent zasiłku"_s);
    if (kind == ChildLeave::parental && lacks(u"WYMIAR"))
        Lib::RaiseException(u"Proszę podać wymiar"_s);
    // Two periods overlap when each begins no later than the other ends, both ends included: a
    // request for 1-14 May blocks one from the 14th but not one from the 15th. The kind of leave
    // isn't asked, so paternity and parental leave block each other.
    if (!selectValue(u"SELECT TOP 1 [X_I] %1 AND [DATA_OD]<=:Last AND [DATA_DO]>=:First"_s.arg(otherOfChild),
                     {{u"Child"_s, DzieciWnioskiUrlT[u"X_I_DZIECKA"].AsInteger()},
                      {u"Own"_s, DzieciWnioskiUrlT[u"X_I"].AsInteger()},
                      {u"First"_s, Variant::dateTime(request.DATA_OD)},
                      {u"Last"_s, Variant::dateTime(request.DATA_DO)}})
             .isNull())
        Lib::RaiseException(u"Znaleziono inny wniosek w tym samym okresie od .. do"_s);
}

void ChildcareRequests::checkEmploymentDates() const {
    const TDateTime hired = PDM->PracownikT[u"Data_zatrudnienia"].AsDateTime(),
                    dismissed = PDM->PracownikT[u"Data_zwolnienia"].AsDateTime();
    const ChildLeaveRequest request = currentRequest();
    QString range = u"nieokreślone daty zatrudnienia"_s;
    // A date of 0 means that none is entered. The text shows what is known, with ">>" for an
    // employment without an end.
    if (hired != 0 || dismissed != 0)
        range = (hired != 0 ? dateToStr(hired) : u"brak daty zatrudnienia"_s) +
                (dismissed != 0 ? u" - "_s + dateToStr(dismissed) : u" - >>"_s);
    if (!CommonPeriods(request.DATA_OD, request.DATA_DO, hired, dismissed))
        Lib::RaiseException(u"Wpis poza okresem zatrudnienia (%1)"_s.arg(range));
    // The period shares days with the employment but sticks out of it: hired on 1 March, a leave
    // from 25 February is refused. A missing date of hire refuses it too, while a leave that ends
    // on the day of dismissal passes.
    if ((dismissed != 0 && request.DATA_DO > dismissed) || hired == 0 || hired > request.DATA_OD)
        Lib::RaiseException(u"Wpis wykracza poza okres zatrudnienia (%1)"_s.arg(range));
}

void ChildcareRequests::checkOtherRegisters() const {
    const ChildLeaveRequest request = currentRequest();
    // Built once, as only the employment changes in the loop. Cards with X_ZAMIEN_NA_URLOP set are
    // not in the way.
    const QString cards = u"SELECT TOP 1 [X_I] FROM KART_ZAS WITH (NOLOCK) WHERE [X_I_HISTORII]=:Employment "
                          u"AND [OKRES_OD]<=:Last "
                          u"AND [OKRES_DO]>=:First AND [X_ZAMIEN_NA_URLOP]=0 AND "_s +
                          cardsOfOtherKinds(DzieciWnioskiUrlT[u"RODZAJ_URL"].AsInteger());
    // Goes through all employments of the person, not just the selected one, as the cards may
    // later be added in several.
    for (const int employment : selectNumbers(
             u"SELECT [X_I] FROM HISTORIA WITH (NOLOCK) WHERE [X_IPracownik]=:Employee ORDER BY [X_I]"_s,
             {{u"Employee"_s, PDM->PracownikT[u"X_I"].AsInteger()}})) {
        if (!selectValue(cards, {{u"Employment"_s, employment},
                                 {u"First"_s, Variant::dateTime(request.DATA_OD)},
                                 {u"Last"_s, Variant::dateTime(request.DATA_DO)}})
                 .isNull())
            Lib::RaiseException(u"W karcie zasiłkowej znaleziono inne wpisy w tym samym okresie od .. do"_s);
        if (SprawdzNieobecnosci(employment, request.DATA_OD, request.DATA_DO))
            Lib::RaiseException(u"W nieobecnościach znaleziono wpisy w tym samym okresie od .. do"_s);
        if (SprawdzKarteUrlopowa(employment, request.DATA_OD, request.DATA_DO))
            Lib::RaiseException(u"W karcie urlopowej znaleziono wpisy w tym samym okresie od .. do"_s);
    }
}

void ChildcareRequests::checkLimits() const {
    const bool parental = DzieciWnioskiUrlT[u"RODZAJ_URL"].AsInteger() == ChildLeave::parental;
    const Child child{.Data_urodzenia = PDM->DzieciT[u"Data_urodzenia"].AsDateTime(),
                      .Data_przysposob = PDM->DzieciT[u"Data_przysposob"].AsDateTime(),
                      .Odrocz_szkoly = PDM->DzieciT[u"Odrocz_szkoly"].AsBoolean()};
    const ChildLeaveRequest request = currentRequest();
    // Later requests count as well, since one that is entered afterwards for an earlier time could
    // otherwise exceed the limits. A kind that isn't parental is held against the rules for
    // paternity leave.
    const auto others = otherRequests(parental ? ChildLeave::parental : ChildLeave::paternity, false);
    // An empty text means that the request is allowed.
    const QString reason =
        parental ? refusalOfParental(request, others, child) : refusalOfPaternity(request, others, child);
    if (!reason.isEmpty())
        Lib::RaiseException(reason);
    if (const QString note = parental ? noteOnParental(request.WYMIAR) : QString(); !note.isEmpty())
        InfoMsg(note);
}

// --- The cards that a request makes

// In each employment whose cards had ended before the leave begins, so a request that is posted again adds
// none.
void ChildcareRequests::DzieciWnioskiUrlTAfterPost() {
    const RADOTable &request = *DzieciWnioskiUrlT;
    if (!request[u"ZAS_AUTO"].AsBoolean())
        return;
    bool added = false;
    // Declared before the test of the status, so the user is warned on each way out without a
    // card: when the request isn't approved, when no employment fits, or when an insert throws.
    const Finally report([&added] {
        if (!added)
            WarningMsg(GetName() + u": Wpis w karcie zasiłkowej nie został dodany."_s);
    });
    if (request[u"STATUS"].IsNull() || request[u"STATUS"].AsInteger() != statusApproved)
        return;
    // Unlike checkLimits, this passes on only the parental requests that begin before the current
    // one.
    const std::vector<BenefitPeriod> periods =
        request[u"RODZAJ_URL"].AsInteger() == ChildLeave::parental
            ? parentalPeriods(currentRequest(), otherRequests(ChildLeave::parental, true))
            : paternityPeriods(currentRequest());

    // The bookmark is taken here, before the walk moves anything. Locals are destroyed in reverse
    // order, so the walk over the employments ends first and the card is looked up after that.
    const Finally position([this, card = KartZasT->GetBookmark()] { KartZasT->returnTo(card); });
    const QScopedValueRollback known(ZDM->HideKartZasInfoMsg, true);
    RADOTable &employments = *PDM->ZatrT;
    const TableWalk walk(employments, {.detailsFollow = true});
    for (employments.First(); !employments.Eof(); employments.Next()) {
        const TDateTime from = request[u"DATA_OD"].AsDateTime(), dismissed = employments[u"Do"].AsDateTime();
        // With a last card that ends on 10 May, a leave from the 11th gets its cards and one from
        // the 10th doesn't. An employment that ends on the first day of the leave still counts.
        if (from > ZDM->endOfLastCard() && (dismissed == 0 || from <= dismissed))
            insertCards(periods, added);
    }
}

void ChildcareRequests::insertCards(std::span<const BenefitPeriod> periods, bool &added) {
    // Switches the confirmation off for these posts only; the old value returns on leaving, also
    // through an exception.
    const QScopedValueRollback unasked(KartZasT->_BeforePostConfirmation, false);
    for (const BenefitPeriod &period : periods) {
        KartZasT->Insert();
        // Runs at the end of each round, also when a field or the post throws, so that no
        // half-filled card stays open. Cards posted in earlier rounds remain.
        const Finally leaveNothingHalfDone([this] { KartZasT->Cancel(); });
        KartZasT[u"OKRES_OD"].SetAsDateTime(period.from);
        KartZasT[u"OKRES_DO"].SetAsDateTime(period.to);
        // The link by which isOnCard and the handlers for deleting find the cards of this request.
        KartZasT[u"X_I_WNIOSKU"].SetValue(DzieciWnioskiUrlT[u"X_I"].Value());
        KartZasT[u"X_I_DZIECKA"].SetValue(DzieciWnioskiUrlT[u"X_I_DZIECKA"].Value());
        KartZasT[u"DATA_WNIOSKU"].SetValue(DzieciWnioskiUrlT[u"DATA_WNIOSKU"].Value());
        KartZasT[u"R_NIEOB"].SetAsInteger(period.R_NIEOB);
        KartZasT[u"SERIA"].SetAsString(u"-"_s);
        KartZasT[u"NR"].SetAsString(u"-"_s);
        KartZasT->Post();
        // Set after each post and not at the end, so a failure in a later period doesn't bring the
        // warning that nothing was added.
        added = true;
    }
}

// --- For certificates

ChildLeaveTaken ChildcareRequests::GetDniUrlopOjcowskiRodzicielski(int What, int x_i_dziecka,
                                                                   TDateTime Data) {
    ChildLeaveTaken taken;
    bool severalChildren = false;
    for (const TDataSet &row : selectRows(
             u"SELECT [DATA_OD], [DATA_DO], [PODSTAWA_PRAWNA], [WYMIAR] FROM DZIECI_WNIOSKIURL WITH (NOLOCK) "
             u"WHERE "
             u"[X_I_DZIECKA]=:Child AND [RODZAJ_URL]=:Kind AND [DATA_OD]<=:Last ORDER BY [DATA_OD], [X_I]"_s,
             {{u"Child"_s, x_i_dziecka}, {u"Kind"_s, What}, {u"Last"_s, Variant::dateTime(Data)}})) {
        ++taken.IloscCzesci;
        // Both ends count, and days after Data don't: a leave from 1 to 14 June gives 10 days when
        // Data is 10 June. The query has left out requests that begin later, so no part comes out
        // below one day.
        taken.days += int(std::min(row[u"DATA_DO"].AsDateTime(), Data) - row[u"DATA_OD"].AsDateTime()) + 1;
        // One request with such a WYMIAR is enough for the names of the other children to be
        // looked up at the end.
        severalChildren = severalChildren || isOneOf(row[u"WYMIAR"].AsInteger(), {34, 68});
        const QString basis = row[u"PODSTAWA_PRAWNA"].AsString().trimmed();
        // The legal basis matters for parental leave only; parts and days have been counted by now
        // for either kind.
        if (What != ChildLeave::parental)
            continue;
        if (basis.contains(u"182") && basis.toUpper().contains(u"1C"))
            ++taken.IloscCzesciArt821c;
        else if (!basis.isEmpty() && !taken.artykul.contains(basis))
            taken.artykul += (taken.artykul.isEmpty() ? u" (na podstawie "_s : u", "_s) + basis;
    }
    if (!taken.artykul.isEmpty())
        taken.artykul += u") "_s;
    if (severalChildren)
        taken.InneDzieci = bornTogetherWith(x_i_dziecka);
    return taken;
}
