#include "personnel/organisation/staffing.h"

#include "benefits/benefits_module.h"
#include "foundation/main_var.h"
#include "foundation/rx_memory_data.h"
#include "hr/administration_module.h"
#include "personnel/employees/yes_no_fields.h"
#include "personnel/organisation/work_fractions.h"
#include "personnel/personnel_module.h"
#include "platform/system/finally.h"
#include "tables/rado_statements.h"
#include "tables/table_walk.h"

#include <QScopedValueRollback>

using namespace Qt::StringLiterals;

namespace {

// Where the posts of an employment's unit are found in HR_STANOW.
struct UnitOfPosts {
    QStringView column, order;
    int ide;
};

UnitOfPosts unitOfPostsFor(const TDataSet &employment) {
    const int branch = employment[u"X_IOddzial"].AsInteger(), team = employment[u"X_IZespol"].AsInteger();
    const int department = employment[u"X_IDzial"].AsInteger();
    if (MainVar::mainExDzial && team > 0)
        return {u"X_IZespolu", u"P.[X_IStanowiska], P.[X_I]", team};
    if (MainVar::mainExDzial && department <= 0)
        return {u"X_IOddzialu", u"P.[X_IDzialu], P.[X_IZespolu], P.[X_I]", branch};
    return {u"X_IDzialu", u"P.[X_I]", department};
}

// Of the server, as the HR module writes posts through components of its own.
std::unique_ptr<TADOQuery> postsOf(const UnitOfPosts &unit) {
    return ParseSQL(
        u"SELECT P.[X_IStanowiska], P.[Etat], P.[X_IUmowy], P.[F_osobowy], P.[F_stazowy], S.[Nazwa], "
        u"S.[X_IZawodu] FROM HR_STANOW P WITH (NOLOCK) LEFT JOIN STANOW S ON S.[X_I]=P.[X_IStanowiska] "
        u"WHERE P.[%1]=:Unit AND P.[%1]>0 ORDER BY %2"_s.arg(unit.column, unit.order),
        {{u"Unit"_s, unit.ide}}, false, rado::statementTimeout);
}

void sumPostsInto(TDataSet &department) {
    double planned = 0, vacant = 0;
    Money personalFund, seniorityFund;
    const auto posts = postsOf({u"X_IDzialu", u"P.[X_I]", department[u"X_I"].AsInteger()});
    for (TDataSet &post = *posts; !post.Eof(); post.Next()) {
        planned += post[u"Etat"].AsFloat();
        vacant += Staffing::GetVacat(post) ? post[u"Etat"].AsFloat() : 0;
        personalFund += post[u"F_osobowy"].AsCurrency();
        seniorityFund += post[u"F_stazowy"].AsCurrency();
    }
    department[u"Ilosc_etatow"].SetAsFloat(planned);
    department[u"Ilosc_vacatow"].SetAsFloat(vacant);
    department[u"fund_osobowy"].SetAsCurrency(personalFund);
    department[u"fund_staz"].SetAsCurrency(seniorityFund);
}

} // namespace

Staffing::Staffing() {
    ST_DzialT->OnNewRecord = handler(this, &Staffing::ST_DzialTNewRecord);
    ST_DzialT->BeforeEdit = handler(this, &Staffing::protectTakenPost);
    // The department's totals are written afterwards, too late for a refusal.
    ST_DzialT->BeforeDelete = [this](TDataSet &) {
        protectTakenPost();
        DzialT->CheckLock(0, false);
    };
    ST_DzialT->BeforePost = [this](TDataSet &post) {
        DzialT->CheckLock(0, false);
        post[u"X_IOddzialu"].SetAsInteger(post[u"X_IOddzialu2"].AsInteger());
    };
    ST_DzialT->AfterPost = ST_DzialT->AfterDelete = handler(this, &Staffing::LiczEtatyWDziale);
    ST_DzialT->OnCalcFields = [](TDataSet &post) { post[u"Vacat"].SetAsBoolean(GetVacat(post)); };
    ST_DzialT[u"Vacat"].OnGetText = PokazywacGetText;
}

void Staffing::ST_DzialTNewRecord() {
    ST_DzialT[u"Etat"].SetAsFloat(1);
    ST_DzialT[u"X_IUmowy"].SetAsInteger(0);
    ST_DzialT[u"DataOd"].SetAsDateTime(MainVar::mainCurDate);
}

void Staffing::protectTakenPost() {
    if (ST_DzialTAbortEditOrDelete && (ST_DzialT[u"X_IZespolu"].AsInteger() > 0 || !GetVacat(*ST_DzialT)))
        throw AbortException();
}

bool Staffing::GetVacat(const TDataSet &T) { return T[u"X_IUmowy"].AsInteger() == 0; }

void Staffing::LiczEtatyWDziale() {
    DzialT->Reopen();
    if (DzialT->Editing()) {
        sumPostsInto(*DzialT);
        LkDzialT->Requery();
    } else if (!DzialT->IsEmpty()) { // an edit would begin a new department
        const QScopedValueRollback noQuestion(DzialT->_BeforePostConfirmation, false);
        const Finally leaveNothingHalfDone([this] { DzialT->Cancel(); });
        DzialT->Edit();
        sumPostsInto(*DzialT);
        DzialT->Post();
    }
}

void Staffing::GetVacats(int, TDateTime) {
    const ModuleMemoryTable VacatT = BDM->VacatT;
    VacatT->Close();
    VacatT->Open();
    const auto posts = postsOf(unitOfPostsFor(*ZatrT));
    for (TDataSet &post = *posts; !post.Eof(); post.Next()) {
        if (!GetVacat(post))
            continue;
        VacatT->Append();
        VacatT[u"IStanowiska"].SetAsInteger(post[u"X_IStanowiska"].AsInteger());
        VacatT[u"IZawodu"].SetAsInteger(post[u"X_IZawodu"].AsInteger());
        VacatT[u"Stanowisko"].SetAsString(post[u"Nazwa"].AsString());
        VacatT[u"Etat"].SetAsFloat(post[u"Etat"].AsFloat());
        VacatT->Post();
    }
}

QString Staffing::GetEtaty(TDateTime OdDaty, TDateTime DoDaty) {
    const auto ofContract = [&](int item) {
        return PDM->SkladnikZAktZatrWOkresieWgKodu(item, ZatrT[u"X_I"].AsInteger(), OdDaty, DoDaty, kodNone,
                                                   warNone, 0, ssklWszystkie, wwwzWyliczony, true, false, 0);
    };
    std::vector<WorkFraction> fractions;
    const TableWalk walk(*ZatrT, {.detailsFollow = true});
    for (ZatrT->First(); !ZatrT->Eof(); ZatrT->Next())
        // While the employment that it is linked to has a contract, that one is counted in its place.
        if (ZDM->GetEtatPol(ZatrT[u"X_IZatrPol"].AsInteger(), OdDaty, DoDaty) == 0)
            fractions.push_back(
                {ofContract(ContractItem::fractionNumerator), ofContract(ContractItem::fractionDenominator)});
    return sumOfWorkFractions(fractions);
}
