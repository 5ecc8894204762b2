// The certificate A1: by which state's law somebody is insured who works abroad.

#include "documents/catalogue/built_in_document.h"
#include "documents/engine/open_tables.h"
#include "documents/engine/tag_modifiers.h"
#include "documents/official_forms/posting_period.h"
#include "documents/official_forms/workplaces.h"
#include "documents/values/personal_data.h"
#include "foundation/main_var.h"
#include "hr/registers/approval_stamp.h"
#include "main/countries.h"
#include "main/data.h"
#include "main/firms/branch_address.h"
#include "main/firms/current_firm.h"
#include "personnel/detail_rows.h"
#include "personnel/personnel_module.h"
#include "platform/ado/ado_query.h"
#include "tables/column_rights.h"
#include "tables/row_by_key.h"

using namespace Qt::StringLiterals;

namespace {

const QString unknown = u"________"_s;

// Left to the office that fills in the form.
constexpr QStringView openTags[] = {u"#Ulica_nr_1_9_1#", u"#Symbol_panstwa_1_9_2#", u"#Miasto_1_9_3#",
                                    u"#Kod_pocztowy_1_9_4#", u"#Email_6_9#"};
constexpr QStringView emptyBoxes[] = {u"#Zasw_obow_okr_wykon_pracy_2_4#",
                                      u"#Ustalenie_charakt_tymczasowy_2_5#",
                                      u"#Rozporzadzenie_2_6#",
                                      u"#Praca_najemna_kilka_panstw_3_2#",
                                      u"#Praca_wlasny_rachunek_3_3#",
                                      u"#Praca_wlasny_rachunek_dwa_3_4#",
                                      u"#Urzednik_sluzby_cywilnej_3_5#",
                                      u"#Personel_kontraktowy_3_6#",
                                      u"#Marynarz_3_7#",
                                      u"#Praca_najemna_rozne_panstwa_3_8#",
                                      u"#Urzednik_sluzby_kilka_panstw_3_9#",
                                      u"#Czlonek_zalogi_3_10#",
                                      u"#Wyjatek_3_10#",
                                      u"#Wyjatek_3_11#",
                                      u"#Pracownik_najemny_4_1_1#",
                                      u"#Wlasny_rachunek_4_1_2#",
                                      u"#Brak_stalego_adresu_5_3#"};
constexpr QStringView otherTags[] = {u"#CheckboxEnabled#",
                                     u"#CheckboxDisabled#",
                                     u"#Państwo_członkowskie_2_1#",
                                     u"#Data_rozpoczecia_2_2#",
                                     u"#Data_zakonczenia_2_3#",
                                     u"#Oddelegowany_3_1#",
                                     u"#Symbol_panstwa_4_4_2#",
                                     u"#Nazwy_5_1#",
                                     u"#Nazwy_5_1_a#",
                                     u"#Nazwy_5_1_b#",
                                     u"#Adresy_5_2#",
                                     u"#Adresy_5_2_a#",
                                     u"#Adresy_5_2_b#",
                                     u"#Nazwa_6_1#",
                                     u"#Ulica_6_2#",
                                     u"#Miasto_6_3#",
                                     u"#KodPocztowy_6_4#",
                                     u"#KodPanstwa_6_5#",
                                     u"#IDInstytucji_6_6#",
                                     u"#NumerFaksu_6_7#",
                                     u"#NumerTelefonu_6_8#",
                                     u"#PESEL_1_1#",
                                     u"#NIP_1_1#"};

std::vector<DocumentContent::Tag> tagsOfCertificate() {
    std::vector<DocumentContent::Tag> tags;
    for (const std::span<const QStringView> names :
         {std::span<const QStringView>(openTags), {emptyBoxes}, {otherTags}})
        for (const QStringView name : names)
            tags.push_back({name});
    return tags;
}

void setBox(BuiltInDocument &document, QStringView tag, bool isTicked) {
    document.set(tag, TagText::markup(isTicked ? u"#Pole_wyboru_x#"_s : u"#Pole_wyboru_puste#"_s));
}

void setOrUnknown(BuiltInDocument &document, QStringView tag, const QString &text) {
    document.set(tag, text.trimmed(), unknown);
}

// --- How long he is posted

PostingPeriod periodOfEmployment() {
    std::vector<PostingContract> contracts;
    for (const auto &row : DetailRows(*PDM->UmPracaT, u"OkresOd, X_I"_s))
        if (row[u"Status"].toInt() == statusApproved)
            contracts.push_back({.workBegins = row[u"Data_rozpoczecia_pracy"].toDateTime(),
                                 .workEnds = row[u"Data_zakonczenia_pracy"].toDateTime(),
                                 .from = row[u"OkresOd"].toDateTime(),
                                 .to = row[u"OkresDo"].toDateTime(),
                                 .kind = row[u"Rodzaj_umowy"].toInt(),
                                 .type = row[u"Typ_umowy"].toInt()});
    return postingPeriod(contracts, MainVar::mainCurDate);
}

PostingPeriod periodOfLast(RADOTable &civilContracts) {
    const DetailRows rows(civilContracts, byConclusion);
    if (rows.empty())
        return {};
    return {rows.back()[u"Data_rozpoczecia_pracy"].toDateTime(),
            rows.back()[u"Data_zakonczenia_pracy"].toDateTime()};
}

PostingPeriod periodOfPosting() {
    const RADOTable &employee = *PDM->PracownikT;
    PostingPeriod period;
    if (employee[u"Umowa_o_prace"].AsBoolean())
        period = periodOfEmployment();
    if (period.isEmpty() && employee[u"Umowa_zlecenie"].AsBoolean())
        period = periodOfLast(*PDM->UmZlecT);
    if (period.isEmpty() && employee[u"Umowa_o_dzielo"].AsBoolean())
        period = periodOfLast(*PDM->UmDzieloT);
    return period;
}

void setPeriod(BuiltInDocument &document) {
    const PostingPeriod period = periodOfPosting();
    const QString whenEmpty = period.isEmpty() ? unknown : emptyCell;
    document.set(u"#Data_rozpoczecia_2_2#", dateText(period.from), whenEmpty);
    document.set(u"#Data_zakonczenia_2_3#", dateText(period.to), whenEmpty);
}

// --- Who employs and who insures him

void setEmployer(BuiltInDocument &document) {
    const RADOTable &firm = *DM->FirmT;
    const bool isTemporaryWorker =
        UnitKind(firm[u"Rodzaj_jednostki"].AsInteger()) == UnitKind::temporaryWorkAgency &&
        PDM->ZatrT[u"Tymczasowy"].AsBoolean();
    setBox(document, u"#Oddelegowany_3_1#", isTemporaryWorker);
    const size_t country = size_t(firm[u"X_I_Kraj"].AsInteger()); // counted from 1
    document.set(u"#Symbol_panstwa_4_4_2#",
                 country - 1 < countries().size() ? countries()[country - 1].code : QString());
}

void setWorkplaces(BuiltInDocument &document) {
    const Workplaces places = Workplaces::ofEmployment();
    const struct {
        QStringView employer, address;
        const Workplace &place;
    } rows[] = {{u"#Nazwy_5_1#", u"#Adresy_5_2#", places.current},
                {u"#Nazwy_5_1_a#", u"#Adresy_5_2_a#", places.earlier},
                {u"#Nazwy_5_1_b#", u"#Adresy_5_2_b#", places.further}};
    for (const auto &[employer, address, place] : rows) {
        setOrUnknown(document, employer, place.employer);
        setOrUnknown(document, address, place.address);
    }
}

void setInsurer(BuiltInDocument &document) {
    // Asked of the server: a walk would store the branch that a host is just editing.
    const auto branch = rowByKey(commonDatabase, u"SELECT [PELNANAZWA], [KOD], [ADRES] FROM ZUSY"_s,
                                 DM->FirmT[u"X_IOddzialZUS"].AsInteger());
    const bool isKnown = !branch->Eof();
    const TDaneZusu address = branchAddressParts((*branch)[u"ADRES"].AsString());
    const std::pair<QStringView, QString> values[] = {
        {u"#Nazwa_6_1#", (*branch)[u"PELNANAZWA"].AsString()},
        {u"#Ulica_6_2#", address.Ulica},
        {u"#Miasto_6_3#", address.Miasto},
        {u"#KodPocztowy_6_4#", address.KodPocztowy},
        {u"#KodPanstwa_6_5#", u"PL"_s},
        {u"#IDInstytucji_6_6#", (*branch)[u"KOD"].AsString()},
        {u"#NumerFaksu_6_7#", address.Fax},
        {u"#NumerTelefonu_6_8#", address.Telefon},
    };
    for (const auto &[tag, value] : values)
        document.set(tag, isKnown ? value.trimmed() : unknown);
}

void setIdentity(BuiltInDocument &document) {
    requirePersonalData();
    const RADOTable &person = *PDM->PracDaneT;
    const QString pesel = asUserMaySee(person[u"PESEL"]), nip = asUserMaySee(person[u"NIP"]),
                  passport = asUserMaySee(person[u"Paszport"]);
    const QString papers =
        passport.isEmpty() ? u"D.O."_s + asUserMaySee(person[u"Seria_i_nr_DO"]) : u"PAS.:"_s + passport;
    document.set(u"#PESEL_1_1#", pesel.isEmpty() ? papers : u"P:"_s + pesel);
    document.set(u"#NIP_1_1#", nip.isEmpty() ? QString() : u"N:"_s + nip);
}

void openTables(BuiltInDocument &) {
    openWithMasters(
        {&*PDM->PracDaneT, &*PDM->AdresT, &*PDM->ZatrT, &*PDM->UmPracaT, &*PDM->UmZlecT, &*PDM->UmDzieloT});
}

const DocumentContent::Registration a1Certificate{{
    .document = 136,
    .tags = tagsOfCertificate(),
    .prepare = openTables,
    .fill =
        [](BuiltInDocument &document) {
            setBox(document, u"#CheckboxEnabled#", true);
            setBox(document, u"#CheckboxDisabled#", false);
            for (const QStringView tag : openTags)
                document.set(tag, unknown);
            for (const QStringView tag : emptyBoxes)
                setBox(document, tag, false);
            setOrUnknown(document, u"#Państwo_członkowskie_2_1#", asUserMaySee(PDM->AdresT[u"Z_Kraj"]));
            setPeriod(document);
            setEmployer(document);
            setWorkplaces(document);
            setInsurer(document);
            setIdentity(document);
        },
}};

} // namespace
