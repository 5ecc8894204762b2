#include "personnel/insurance/capital_plan.h"

#include "foundation/lib_general.h"
#include "foundation/main_var.h"
#include "hr/registers/approval_stamp.h"
#include "main/firms/current_firm.h"
#include "personnel/pay_answers/kept_for_position.h"
#include "tables/description/upkeep.h"
#include "tables/rows_by_sql.h"
#include "worktime/cards/card_month.h"

using namespace Qt::StringLiterals;

namespace {

constexpr int joining = 0, resignation = 2; // Rodzaj

struct RateColumn {
    QStringView name;
    double lowest, highest; // 0 is always allowed
    QStringView refusal;
};

constexpr double noLowestRate = -std::numeric_limits<double>::infinity();

// In the order of CapitalPlanRate.
constexpr RateColumn rateColumns[] = {
    {u"Proc_PPK", 0.5, 2, u"Podstawowa składka PPK musi zawierać się w zakresie 0.5% - 2.0%"},
    {u"Proc_PPK_Dod", noLowestRate, 2, u"Dodatkowa składka PPK nie może być większa niż 2.0%"},
    {u"Proc_PPK_Zakl", noLowestRate, 2.5, u"Dodatkowa składka PPK pracodawcy nie może być większa niż 2.5%"},
};

void validateRate(const TField &field, const RateColumn &column) {
    const double rate = field.AsFloat();
    const TDataSet &declaration = *field.DataSet();
    if (declaration[u"Rodzaj"].AsInteger() != resignation && rate != 0 &&
        (rate < column.lowest || rate > column.highest))
        throw Exception(column.refusal.toString());
}

struct Declaration {
    int Rodzaj, Status;
    TDateTime Data;
    std::array<Money, std::size(rateColumns)> rates;
};

// Of all approvals, the last first.
std::vector<Declaration> readDeclarations(int employee) {
    const auto rows =
        selectRows(u"SELECT [Rodzaj], [Status], [Data], [Proc_PPK], [Proc_PPK_Dod], [Proc_PPK_Zakl] FROM PPK "
                   u"WITH (NOLOCK) WHERE [X_IPracownik]=:Employee ORDER BY [Data] DESC, [X_I] DESC"_s,
                   {{u"Employee"_s, employee}});
    std::vector<Declaration> declarations;
    for (const TDataSet &row : rows) {
        declarations.push_back({.Rodzaj = row[u"Rodzaj"].AsInteger(), // one without a kind joins the plan
                                .Status = row[u"Status"].AsInteger(),
                                .Data = row[u"Data"].AsDateTime(),
                                .rates = {}});
        for (size_t rate = 0; rate < std::size(rateColumns); ++rate)
            declarations.back().rates[rate] = row.FieldByName(rateColumns[rate].name).AsCurrency();
    }
    return declarations;
}

std::shared_ptr<const std::vector<Declaration>> declarationsOf(int employee) {
    static KeptForPosition<int, std::vector<Declaration>> kept;
    return kept.get(employee, [employee] { return readDeclarations(employee); });
}

} // namespace

CapitalPlan::CapitalPlan() {
    PPKT->BeforeOpen = handler(this, &CapitalPlan::PPKTBeforeOpen);
    PPKT->BeforeInsert = [this](TDataSet &) { OldPPKStatus = -1; };
    PPKT->BeforeEdit = [this](TDataSet &) { OldPPKStatus = PPKT[u"Status"].AsInteger(); };
    PPKT->OnNewRecord = handler(this, &CapitalPlan::PPKTNewRecord);
    PPKT->BeforePost = handler(this, &CapitalPlan::PPKTBeforePost);
    PPKT[u"Data_dekl"].OnChange = handler(this, &CapitalPlan::PPKTData_deklChange);
    PPKT[u"Rodzaj"].OnChange = handler(this, &CapitalPlan::PPKTRodzajChange);
    for (const RateColumn &column : rateColumns)
        PPKT->FieldByName(column.name).OnValidate = [&column](TField &rate) { validateRate(rate, column); };
}

void CapitalPlan::PPKTBeforeOpen() {
    PPKT->CreateTable(false);
    upkeep::addColumns(*PPKT);
}

void CapitalPlan::PPKTNewRecord() {
    PPKT[u"Data_dekl"].SetAsDateTime(MainVar::mainCurDate);
    PPKT[u"Status"].SetAsInteger(statusApproved);
}

void CapitalPlan::PPKTData_deklChange() {
    const TDateTime declared = PPKT[u"Data_dekl"].AsDateTime();
    PPKT[u"Data"].SetAsDateTime(appliesFrom(PPKT[u"Rodzaj"].AsInteger()));
    PPKT[u"Proc_PPK_Zakl"].SetAsFloat(firmAmountOn(u"PPK_Dod"_s, declared).toDouble());
}

// A date that somebody has entered stays.
void CapitalPlan::PPKTRodzajChange() {
    const TDateTime applies = PPKT[u"Data"].AsDateTime();
    if (applies == appliesFrom(joining) || applies == appliesFrom(resignation))
        PPKT[u"Data"].SetAsDateTime(appliesFrom(PPKT[u"Rodzaj"].AsInteger()));
}

// Nobody pays for a day after he has resigned. All else begins with the next month.
TDateTime CapitalPlan::appliesFrom(int kind) const {
    const TDateTime declared = PPKT[u"Data_dekl"].AsDateTime();
    if (declared == 0)
        return 0;
    if (kind != resignation)
        return CardMonth::of(declared).plus(1).first();
    const auto before = dateOfNeighbour(u"[X_I]<:Ide ORDER BY [X_I] DESC");
    return before ? std::max(declared, before->toDateTime()) : declared;
}

void CapitalPlan::PPKTBeforePost() {
    keepDeclarationsInOrder();
    stampChangedStatus(*PPKT, OldPPKStatus);
}

std::optional<Variant> CapitalPlan::dateOfNeighbour(QStringView which) const {
    const bool inserting = PPKT->State() == TDataSetState::Insert;
    const int ide = inserting ? std::numeric_limits<int>::max() : PPKT[u"X_I"].AsInteger();
    return findValue(u"SELECT TOP 1 [Data] FROM PPK WHERE [X_IPracownik]=:Employee AND %1"_s.arg(which),
                     {{u"Employee"_s, PracownikT[u"X_I"].AsInteger()}, {u"Ide"_s, ide}});
}

// They apply in the order in which they were entered.
void CapitalPlan::keepDeclarationsInOrder() const {
    const bool inserting = PPKT->State() == TDataSetState::Insert;
    const TDateTime applies = PPKT[u"Data"].AsDateTime();
    if (const auto before = dateOfNeighbour(u"[X_I]<:Ide ORDER BY [X_I] DESC");
        before && before->toDateTime() > applies)
        Lib::RaiseException(inserting
                                ? u"Data obowiązywania nie może być mniejsza od daty ostatniego wpisu"_s
                                : u"Data obowiązywania nie może być mniejsza od daty poprzedniego wpisu"_s);
    if (inserting)
        return;
    if (const auto after = dateOfNeighbour(u"[X_I]>:Ide ORDER BY [X_I]");
        after && after->toDateTime() < applies)
        Lib::RaiseException(u"Data obowiązywania nie może być większa od daty następnego wpisu"_s);
}

Money CapitalPlan::GetPPK(int Mode, TDateTime _Od, TDateTime _Do) const {
    if (Mode < 0 || Mode >= std::ssize(rateColumns))
        return {};
    const auto declarations = declarationsOf(PracownikT[u"X_I"].AsInteger());
    const auto inForce = std::ranges::find_if(*declarations, [&](const Declaration &each) {
        return each.Status == statusApproved && each.Data <= _Od && each.Data < _Do;
    });
    if (inForce == declarations->end() || inForce->Rodzaj == resignation)
        return {};
    return inForce->rates[size_t(Mode)];
}

TDateTime CapitalPlan::lastJoinedPPK(int employee) {
    const auto declarations = declarationsOf(employee);
    const auto last = std::ranges::find(*declarations, joining, &Declaration::Rodzaj);
    return last == declarations->end() ? 0 : last->Data;
}
