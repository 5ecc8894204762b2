#include "main/firms/firm_defaults.h"

#include "foundation/main_var.h"
#include "main/data.h"
#include "main/synchronisation.h"

using namespace Qt::StringLiterals;
using namespace MainVar;

namespace {

constexpr int ideOfPolandInNewDatabases = 141;
constexpr int revenueBook = 0, fullBooks = 4;                     // Ksiegowosc
constexpr int naturalPerson = 0, legalPerson = 2, budgetUnit = 3; // RodzajPodatnika

struct Default {
    Variant value;
    std::vector<QStringView> columns;
};
using Defaults = std::vector<Default>;

Variant startOf2017() { return Variant::dateTime(encodeDate(2017, 1, 1)); }

Defaults payrollDefaults() {
    const Variant poland = DM->ideOfPoland();
    // clang-format off
    return {
        {poland.isNull() ? ideOfPolandInNewDatabases : poland, {u"X_I_Kraj"}},
        {0, {u"Rodzaj_jednostki", u"ZUSTermin"}},
        {80, {u"Proc_chor"}},
        {true, {u"RemoteRCP", u"DelGPIns", u"Aktywna", u"RegPracy"}},
        {false, {u"UprWypZas", u"ZPCHR", u"Ponizej25Etatow", u"NieNalFGSP", u"Nadg100", u"Nadg100P",
                 u"Nadg100D", u"ECP", u"DelToKp", u"SGK", u"KPI", u"KPD", u"ECPN", u"NiePomnStazWych",
                 u"Nadg2003", u"Shared", u"S_ServerNT", u"S_Default", u"S_Enabled", u"RemExpl",
                 u"Chor_50_wyn", u"PracControl", u"LocalDef", u"User_PIT", u"Kor_After_Insert",
                 u"Zaokr_proc_skl", u"StanOnly", u"Stowarzyszenie", u"DodWyrDoPodst", u"NadgPDW", u"KFECP",
                 u"GodzZ36", u"DelGPDel", u"OdpracNom", u"Etat3612", u"PrzerNadg", u"Brak36", u"KPW",
                 u"LocalRights", u"PKR", u"Oddel", u"NKDel", u"LogRep", u"O2NS", u"NadgPDR", u"First50",
                 u"PlanUmPrac", u"PlanUrl"}},
    };
    // clang-format on
}

Defaults invoicingDefaults() {
    return {
        {0, {u"PrecyzjaIle", u"Algorytm", u"Marza"}},
        {1, {u"FirstPoz", u"WmiesiacuDWW", u"PierwszyDWW"}},
        {2, {u"PrecyzjaWaga"}},
        {80, {u"NrSeryjneSzerokosc"}},
        {u"Nr seryjny", {u"NrSeryjneNazwa"}},
        {u"#/RR/DWW", {u"UkladDWW"}},
        {decodeDate(mainCurDate).year, {u"WrokuDWW"}},
        {startOf2017(), {u"DataStartPFVAT"}},
        {true,
         {u"MagazynWlaczony", u"MagazynMM", u"PrzelewyWlaczone", u"SprzedazWlaczona", u"RozrachunkiWlaczone",
          u"RestrykcjeWlaczone", u"NaleznosciWlaczone", u"CenyWalutowe", u"WzorceWlaczone", u"PominWeekendy",
          u"KasaWlaczona", u"WindykacjaWlaczona", u"CRMWlaczony"}},
        {false,
         {u"IndeksyAsortymentowe", u"NrSeryjne", u"Kontrakty", u"MagazynTransport", u"MagazynZyskT",
          u"FakturaRR", u"CenyDedykowane", u"Zaliczki", u"KasaGodziny", u"srMPK", u"srPMPK", u"eFaktury",
          u"KursCen", u"NiePonadStan", u"PozwolNaLukiDWW", u"ChronologiaDWW", u"AKCWW"}},
    };
}

Defaults bookkeepingDefaults() {
    return {
        {0,
         {u"MetodakasowaNew", u"B_Dokumentacja", u"X_ImportDok", u"ImportIdent", u"srSchKP1", u"srSchKP2",
          u"srSchMP1", u"RZISType", u"NumerOrder"}},
        {1, {u"CZ", u"Pierwszy_wpis", u"Pierwsza_strona", u"WMiesiacu", u"RokZmianyRzis"}},
        {6, {u"RZISType2015"}},
        {10, {u"VS", u"VZ"}},
        {u"[KST]/[SG]/[NNNN]", {u"srUkladNr"}},
        {u"[SG]/[NNNN]", {u"wypUkladNr"}},
        {decodeDate(mainBeginDate != 0 ? mainBeginDate : mainCurDate).year, {u"W_roku"}},
        {startOf2017(), {u"DataNowyKPIR", u"DataStartJPKVAT", u"DataStartPFVAT"}},
        {true,
         {u"Vat7", u"AutoVatDebt", u"OddzielnaAmortyzacja", u"X_STAutoNrEwid", u"X_WYPAutoNrEwid",
          u"OdpisWMiesiacuLikwidacji"}},
        {false,
         {u"CITK", u"Taxi", u"UEMiesieczny", u"Vat7K", u"Vat7D", u"LpMonthly", u"X_STNrInGrupa",
          u"X_WYPNrInGrupa", u"X_STWYPSkipGaps", u"X_USFullName", u"srPMPK", u"X_STOdpisyStale",
          u"Chor_50_wyn", u"Kor_After_Insert", u"Zaokr_proc_skl"}},
    };
}

// A lookup shows what its key says, and is never written.
void fill(TDataSet &firm, const Defaults &defaults, bool onlyIfNull, bool needsAllColumns = false) {
    for (const auto &[value, columns] : defaults)
        for (const QStringView column : columns) {
            TField *field = needsAllColumns ? &firm.FieldByName(column) : firm.FindField(column);
            if (field && !field->LookupDataSet && (!onlyIfNull || field->IsNull()))
                field->SetValue(value);
        }
}

bool holds(const TDataSet &firm, QStringView column, int value) {
    const TField *field = firm.FindField(column);
    return field && field->AsInteger() == value;
}

void setKindOfBooks(TDataSet &firm, const QString &program) {
    const bool ofBookkeeping = program == u"FK";
    const bool ofOtherSibling = !program.isEmpty() && !ofBookkeeping;
    const bool simple =
        ofOtherSibling || mainFaktury ||
        (ofBookkeeping && dtmZASync && dtmZASync->SynchronizingFirm && dtmZASync->IsZAksiega());
    const bool replaces =
        simple ? !ofOtherSibling && holds(firm, u"Ksiegowosc", fullBooks) : program.isEmpty();
    fill(firm, {{simple ? revenueBook : fullBooks, {u"Ksiegowosc"}}}, !replaces);
    fill(firm, {{simple ? naturalPerson : legalPerson, {u"RodzajPodatnika"}}}, true);
}

} // namespace

void firmaSetPlatnikFields(TDataSet &Dataset, bool aSetOnlyIfNull) {
    fill(Dataset, payrollDefaults(), aSetOnlyIfNull, true);
}

void firmaSetFakturyFields(TDataSet &Dataset, bool aSetOnlyIfNull) {
    fill(Dataset, invoicingDefaults(), aSetOnlyIfNull);
}

void firmaSetFKFields(TDataSet &Dataset, bool aSetOnlyIfNull) {
    fill(Dataset, bookkeepingDefaults(), aSetOnlyIfNull);
}

void firmaSetCommonFields(TDataSet &Dataset, const QString &ProgramName) {
    setKindOfBooks(Dataset, ProgramName);
    const Defaults whenNull = {
        {true, {u"EnableVat", u"Transakcje_zagraniczne", u"Waluty"}},
        {false, {u"KontrGlobal", u"ZdarzGlobal", u"KontraktGlobal", u"DokZalRep"}},
        {DM->ideOfPoland(), {u"X_IKraj", u"X_I_Kraj"}},
    };
    const Defaults always = {
        {holds(Dataset, u"Ksiegowosc", fullBooks) ? 1 : 0, {u"X_ExportDok"}},
        {holds(Dataset, u"RodzajPodatnika", budgetUnit), {u"PlanowanieSald"}},
        {u"Polska", {u"Kraj"}},
        {true, {u"Aktywna"}},
        {false, {u"Chor_50_wyn", u"Kor_After_Insert", u"Zaokr_proc_skl"}},
    };
    fill(Dataset, whenNull, true);
    fill(Dataset, always, false);
}

void setDefaultsOfNewFirm(TDataSet &firm) {
    fill(firm, {{fullBooks, {u"Ksiegowosc"}}}, false);
    firmaSetFakturyFields(firm, false);
    firmaSetFKFields(firm, false);
    firmaSetCommonFields(firm, {});
    firmaSetPlatnikFields(firm, false);
    firm[u"DodWyrDoPodst"].SetAsBoolean(true); // by law the top-up to the minimum wage counts for sick pay
    firm[u"PPK"].SetAsFloat(1.5);              // the firm's part of the capital plan
    // Overtime stands apart on the cards where hourly pay leaves it to components of its own.
    firm[u"NadgOdprac"].SetAsBoolean(DM->ReadProgramIniBool(u"Zaawansowane"_s, u"PlacagodzBezNadg"_s, false));
}
