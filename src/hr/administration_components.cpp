/*
 * Lists the components, memory tables and queries of the module BDM in one constant description
 * and registers it. The components and their fields are defined in the included headers, so this
 * code only gathers them. The description is constexpr and therefore complete before the
 * registration object is constructed. An entry put into the middle of the component list moves all
 * those behind it.
 */
#include "hr/administration_components.h"

#include "hr/components/data_protection.h"
#include "hr/components/employee_records.h"
#include "hr/components/equipment.h"
#include "hr/components/organisation.h"
#include "hr/components/pay_inputs.h"
#include "hr/components/plans.h"
#include "hr/components/qualifications.h"
#include "hr/components/trainings.h"

namespace tables::administration {

// Each component stands in the header of its topic. The order here decides the handles that hosts get.
// clang-format off
constexpr List<Component> administrationComponents = {
    HistZatrT,
    WyposazT,
    StanowiskaT,
    KartotekaT,
    WyposPrzyslT,
    RodzajeSzkolenT,
    SzkoleniaWymaganeT,
    SzkoleniaT,
    KartSzkolenT,
    KartSzkolenLockT,
    OddzialT,
    ZespolT,
    SK_OddzialT,
    SK_ZespolT,
    NagrodyT,
    OpisStanowiskaT,
    ZadaniaT,
    LkStanowiskaT,
    ST_OddzialT,
    ST_ZespolT,
    LkOddzialT,
    LkZespolT,
    OcenaT,
    KwalifikacjeT,
    ST_KwalT,
    TreeT,
    TransT,
    GrupaT,
    TmpPOdliczT,
    PracDocT,
    OkresHistZatrT,
    Doch_swiadczT,
    LkDzieciT,
    Kart_swiadczeniaT,
    Rodzaj_swiadczeniaT,
    OdliczT,
    DoNaliczT,
    CechyT,
    CechyWarT,
    LK_CechyWarT,
    MagazynT,
    KursyBHPRodzajT,
    SymboleKontT,
    UmPracaHistZatrT,
    GrafikPPlanyT,
    GrafikPPracT,
    GrafikPHCPT,
    GrafikPDzienT,
    LkZatrT,
    RodzNieobUsprT,
    tblZdarzenia,
    tblEwidZdarz,
    RejestrPracT,
    GrafikUrlPlanyT,
    GrafikUrlPracT,
    LkUmZlecT,
    LkOddzialAllT,
    LkZespolAllT,
    ST_RodzKursT,
    RejestrUZT,
    TmpZatrT,
    ZatrPolT,
    tblSkladOkr,
    RodzajeBadanT,
    ZestawBadanT,
    HRStanowT,
    NiepelnosprawnoscT,
    RekrEtapyT,
    RekrKwalT,
    RekrKwalDodT,
    RodzajeKwalifikacjiT,
    ZestawyKwalifikacjiT,
    ZK_KwalifikacjeT,
    OcenaKwalStanPrzelT,
    OcenaKwalDodPrzelT,
    OcenaKwalStanPracT,
    OcenaKwalDodPracT,
    KomunikatyT,
    KomPracownicyT,
    KomPracownikaT,
    KomunikatyPracT,
    PracodawcyT,
    LkPracodawcyT,
    EwidExceptT,
    PracKoszT,
    RodoPodmiotyT,
    RodoDokumentyT,
    ZgodyT,
    ZgodPracownicyT,
    ZgodPracownikaT,
    ZgodyPracT,
    RodoDokumentyAllT,
    RodoUpowaznieniaT,
    RodoNaruszeniaT,
    RodoZakresT,
    JednostkaT,
    LkJednostkaT,
    LkJednostkaAllT,
    SK_JednostkaT,
    GrafikPTempT,
    GrafikUDzienT,
};
// clang-format on

constexpr Module administrationModule = {
    .name = u"BDM",
    .className = u"TBDM",
    .unit = u"BData",
    .position = 11,
    .components = administrationComponents,
    .memoryTables = {{.name = u"VacatT", .fields = vacancyFields},
                     {.name = u"TmpSzkolaT", .fields = schoolingFields}},
    .queries = {{.name = u"ZadQ"},
                {.name = u"AktPracQ",
                 .sql = u"SELECT DISTINCT (A.[Nazwisko] +' '+ A.[Imie]) AS NazwiskoImie, B.[X_I] FROM "
                        u"PRACOWNK A, HISTORIA B WHERE A.[X_I]=B.[X_IPracownik]"},
                {.name = u"PracQ"}},
};
// Constructing this object is what hands the module over, during the initialisation of static
// objects. Nothing here calls it by name. Its order against such objects in other source files is
// not fixed, so their constructors must not count on BDM being there already.
const Registration administrationRegistration{administrationModule};

} // namespace tables::administration

// The name must stay equal to the one in administrationModule above. A change of only one of them
// compiles just the same, as both are plain texts.
AdministrationComponents::AdministrationComponents() : TableModule(u"BDM") {}
