#include "personnel/insurance/capital_plan.h"

#include "foundation/lib_general.h"
#include "foundation/main_var.h"
#include "foundation/sql_helpers.h"
#include "hr/registers/approval_stamp.h"
#include "main/firms/current_firm.h"
#include "tables/rado_statements.h"
#include "tables/upkeep.h"

using namespace Qt::StringLiterals;

namespace {

constexpr int resignation = 2; // Rodzaj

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

} // namespace

CapitalPlan::CapitalPlan() {
    PPKT->BeforeOpen = handler(this, &CapitalPlan::PPKTBeforeOpen);
    PPKT->BeforeInsert = [this](TDataSet &) { OldPPKStatus = -1; };
    PPKT->BeforeEdit = [this](TDataSet &) { OldPPKStatus = PPKT[u"Status"].AsInteger(); };
    PPKT->OnNewRecord = handler(this, &CapitalPlan::PPKTNewRecord);
    PPKT->BeforePost = handler(this, &CapitalPlan::PPKTBeforePost);
    PPKT[u"Data_dekl"].OnChange = handler(this, &CapitalPlan::PPKTData_deklChange);
    for (const RateColumn &column : rateColumns)
        PPKT->FieldByName(column.name).OnValidate = [&column](TField &rate) { validateRate(rate, column); };
}

void CapitalPlan::PPKTBeforeOpen() {
    PPKT->CreateTable(false);
    upkeep::addColumns(*PPKT,
                       {u"Data_dekl", u"Status", u"Zatwierdzil_wniosek", u"Proc_PPK_Zakl", u"Data_zatw"});
}

void CapitalPlan::PPKTNewRecord() {
    PPKT[u"Data_dekl"].SetAsDateTime(MainVar::mainCurDate);
    PPKT[u"Status"].SetAsInteger(statusApproved);
}

void CapitalPlan::PPKTData_deklChange() {
    const TDateTime declared = PPKT[u"Data_dekl"].AsDateTime();
    const DateParts day = decodeDate(declared);
    PPKT[u"Data"].SetAsDateTime(addMonths(encodeDate(day.year, day.month, 1), 1));
    PPKT[u"Proc_PPK_Zakl"].SetAsFloat(firmAmountOn(u"PPK_Dod"_s, declared).toDouble());
}

void CapitalPlan::PPKTBeforePost() {
    keepDeclarationsInOrder();
    stampChangedStatus(*PPKT, OldPPKStatus);
}

// They apply in the order in which they were entered.
void CapitalPlan::keepDeclarationsInOrder() const {
    const bool inserting = PPKT->State() == TDataSetState::Insert;
    const int ide = inserting ? std::numeric_limits<int>::max() : PPKT[u"X_I"].AsInteger();
    const auto dateOfNeighbour = [&](QStringView which) {
        return rado::firstValue(
            u"SELECT TOP 1 [Data] FROM PPK WHERE [X_IPracownik]=:Employee AND %1"_s.arg(which),
            {{u"Employee"_s, PracownikT[u"X_I"].AsInteger()}, {u"Ide"_s, ide}}, false);
    };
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
    const QStringView rate = rateColumns[Mode].name;
    const auto declarations =
        ParseSQL(u"SELECT [Rodzaj], [Data], [Status], [%1] FROM PPK WITH (NOLOCK) "
                 u"WHERE [X_IPracownik]=:Employee ORDER BY [Data] DESC, [X_I] DESC"_s.arg(rate),
                 {{u"Employee"_s, PracownikT[u"X_I"].AsInteger()}}, false, rado::statementTimeout);
    for (TDataSet &row = *declarations; !row.Eof(); row.Next()) {
        const TDateTime applies = row[u"Data"].AsDateTime();
        if (row[u"Status"].AsInteger() == statusApproved && applies <= _Od && applies < _Do)
            return row[u"Rodzaj"].AsInteger() == resignation ? Money() : row.FieldByName(rate).AsCurrency();
    }
    return {};
}
