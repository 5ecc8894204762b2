// Referrals to medical examinations, about the examination on which "BADANIA LEKARSKIE" stands.

#include "documents/catalogue/built_in_document.h"
#include "documents/catalogue/template_body.h"
#include "documents/contracts/last_contract.h"
#include "documents/employment/referral_sections.h"
#include "documents/employment/workplace_factors.h"
#include "documents/engine/open_tables.h"
#include "foundation/main_var.h"
#include "hr/administration_module.h"
#include "main/data.h"
#include "personnel/personnel_module.h"
#include "platform/ado/ado_query.h"
#include "platform/system/format_date.h"
#include "tables/column_rights.h"
#include "tables/row_by_key.h"

using namespace Qt::StringLiterals;

namespace {

// The factor referral's number also names the template from which both factor forms are made.
constexpr int referral = 6, factorReferral = 58, collapsingReferral = 59;

// Both tables must be open before the fill step: the examination gives the referral's date and its
// set of factors, the personal data give the identity.
void openExaminations(BuiltInDocument &) {
    openWithMasters(*PDM->BadaniaT);
    openWithMasters(*PDM->PracDaneT);
}

void setPosition(BuiltInDocument &document) {
    const TDateTime date = PDM->BadaniaT[u"Data_skierow"].AsDateTime();
    // A referral without a date reads as 0 and then bears the program's current date.
    document.setDate(u"#AktualnaData#", date > 0 ? date : MainVar::mainCurDate);
    // The company's setting decides whether the position's name stands alone or the field for kind
    // of work and position is used.
    document.set(u"#Rodzaj_pracy/Stanowisko#", DM->FirmT[u"StanOnly"].AsBoolean()
                                                   ? asUserMaySee(PDM->UmPracaT[u"Nazwa_stanowiska"])
                                                   : asUserMaySee(PDM->UmPracaT[u"Rodzaj_pracy_stanowisko"]));
}

// --- The form with workplace factors

QString tag(QStringView key, QStringView what) { return u"#%1_%2#"_s.arg(key, what); }

// Other forms of the tags that users' templates know.
bool hasStateTag(int document, QStringView key) {
    // The collapsing form tests the state of every factor. The other form tests it only for the
    // extra factors, which are the ones it can leave out.
    return document == collapsingReferral || key.startsWith(u"innyniebezp");
}

// Lists the tags that setFactors will fill, by the same walk over factors, options and details; a
// change to one loop belongs in the other too. Both factor forms call this, and the second call
// appends its names behind those of the first. Clearing the list in between would take away names
// that the first form's tags still use.
std::vector<DocumentContent::Tag> factorTags(int document) {
    static std::vector<QString> names; // the tags point to them
    names.reserve(1000);
    std::vector<DocumentContent::Tag> tags = {{u"#Rodzaj_pracy/Stanowisko#"},
                                              {u"#Stanowisko#"},
                                              {u"#SK_PESEL#"},
                                              {u"#OpisStanowiska#"},
                                              {u"#laczna_ilosc_czynnikow#"}};
    const auto add = [&](QStringView key, QStringView what) {
        tags.push_back({names.emplace_back(tag(key, what))});
    };
    for (const WorkplaceFactor &factor : workplaceFactors()) {
        add(factor.key, u"czy");
        for (const QStringView option : factor.options)
            add(option, u"czy");
        // A factor's details are a set of bits, so only the tags for details that it has are made.
        for (const FactorDetail &detail : factorDetails())
            if (factor.details & detail.detail)
                add(factor.key, detail.suffix);
        if (hasStateTag(document, factor.key))
            add(factor.key, u"jest");
    }
    return tags;
}

// The set that was assigned to the examination. Without one no factor occurs.
class ExaminationSet {
public:
    explicit ExaminationSet(int ide) {
        if (!BDM->ZestawBadanT->Active()) // which brings an older table up to date
            BDM->ZestawBadanT->Reopen();
        // The whole row is read because the columns are looked up later by names put together from
        // the factors' keys.
        row = rowByKey(u"SELECT * FROM ZESTAWBADAN WITH (NOLOCK)"_s, ide);
    }

    // The test for an empty row comes first and keeps the column from being read when no set was
    // found.
    bool occurs(QStringView key) const { return !row->IsEmpty() && field(key, u"czy").AsBoolean(); }
    // Does not test for an empty row, so it may be asked only about a factor that occurs. A time
    // is shown as hours and minutes, any other detail as its text.
    QString detail(QStringView key, const FactorDetail &detail) const {
        const TField &value = field(key, detail.suffix);
        return detail.detail == WorkplaceFactor::time ? formatDateTime(u"hh:nn", value.AsDateTime())
                                                      : value.AsString();
    }

private:
    // For "Halas" and "czy" the column is "B_Halas_czy". The same key and ending make the tag
    // "#Halas_czy#".
    const TField &field(QStringView key, QStringView what) const {
        return row->FieldByName(u"B_%1_%2"_s.arg(key, what));
    }

    std::unique_ptr<TADOQuery> row;
};

// Every tag gets a value whether or not the factor occurs, so an absent one has an unset mark and
// empty details.
void setFactors(BuiltInDocument &document, const ExaminationSet &set) {
    for (const WorkplaceFactor &factor : workplaceFactors()) {
        const bool occurs = set.occurs(factor.key);
        document.setMark(tag(factor.key, u"czy"), occurs);
        // An option is marked only together with its factor, so one still stored under a factor
        // that no longer occurs is not printed.
        for (const QStringView option : factor.options)
            document.setMark(tag(option, u"czy"), occurs && set.occurs(option));
        for (const FactorDetail &detail : factorDetails())
            if (factor.details & detail.detail)
                document.set(tag(factor.key, detail.suffix),
                             occurs ? set.detail(factor.key, detail) : QString());
        // The collapsing form needs a letter for both cases: "T" shows the row, and "N" in all
        // factors of a section shows that there are none. The other form tests only for "X", so
        // there an absent factor can stay empty.
        if (document.Ide == collapsingReferral)
            document.set(tag(factor.key, u"jest"), occurs ? u"T"_s : u"N"_s);
        else if (hasStateTag(document.Ide, factor.key))
            document.set(tag(factor.key, u"jest"), occurs ? u"X"_s : QString());
    }
    // The number is not simply the count of marks above: countFactors applies its own counting and
    // is also given the date of the referral.
    document.set(u"#laczna_ilosc_czynnikow#",
                 QString::number(countFactors([&](QStringView key) { return set.occurs(key); },
                                              PDM->BadaniaT[u"Data_skierow"].AsDateTime())));
}

QString identity() {
    // Trimmed first, so a field with nothing but blanks counts as empty and the next document is
    // tried: PESEL, then identity card, then passport. The latter two are followed by the
    // document's name, a PESEL stands alone.
    const auto textOf = [](const TField &field) { return asUserMaySee(field, field.AsString().trimmed()); };
    if (const QString number = textOf(PDM->PracDaneT[u"PESEL"]); !number.isEmpty())
        return number;
    if (const QString card = textOf(PDM->PracDaneT[u"Seria_i_nr_DO"]); !card.isEmpty())
        return card + u",dowód osobisty"_s;
    return textOf(PDM->PracDaneT[u"Paszport"]) + u", paszport"_s;
}

// The description belongs to the position and not to the contract, so it is looked up by the
// position's name. A name that is not found gives an empty text.
QString positionDescription() {
    const auto text = findValue(u"SELECT [BD_OpisStanowiska] FROM STANOW WITH (NOLOCK) WHERE [Nazwa]=:Name"_s,
                                {{u"Name"_s, PDM->UmPracaT[u"Stanowisko"].AsString()}});
    return text ? text->toString().trimmed() : QString();
}

// Shared by both factor forms; setFactors sees from the document's number which of them it is
// filling.
void fillFactorReferral(BuiltInDocument &document) {
    setPosition(document);
    document.set(u"#SK_PESEL#", identity());
    document.set(u"#Stanowisko#", asUserMaySee(PDM->UmPracaT[u"Nazwa_stanowiska"]));
    document.set(u"#OpisStanowiska#", positionDescription());
    setFactors(document, ExaminationSet(PDM->BadaniaT[u"X_IZestawBadan"].AsInteger()));
}

QStringList factorReferralBody(ReferralForm form) {
    QStringList lines = templateBody(factorReferral);
    const qsizetype place = lines.indexOf(u"<!-- czynniki -->");
    return lines.first(place) + factorSections(form) + lines.sliced(place + 1);
}

// This form has no list of factors: it prints the harmful factors as the contract has them, in one
// text.
const DocumentContent::Registration olderReferral{{
    .document = referral,
    .tags = {{u"#Rodzaj_pracy/Stanowisko#"}, {u"#Czynniki_szkodliwe#"}},
    .prepare = openExaminations,
    .fill =
        [](BuiltInDocument &document) {
            setPosition(document);
            document.set(u"#Czynniki_szkodliwe#", asUserMaySee(PDM->UmPracaT[u"Czynniki_szkodliwe"]));
        },
    .around = withLastContract,
}};
// Registered when the program starts, so factorTags and the list of workplace factors are already
// used then, while the body is made only on demand.
const DocumentContent::Registration wholeReferral{{
    .document = factorReferral,
    .tags = factorTags(factorReferral),
    .prepare = openExaminations,
    .fill = fillFactorReferral,
    .around = withLastContract,
    .body = [] { return factorReferralBody(ReferralForm::whole); },
}};
// Shares the fill step and the template with the whole form. It differs in its tags, which have a
// state for every factor, and in the body.
const DocumentContent::Registration shortReferral{{
    .document = collapsingReferral,
    .tags = factorTags(collapsingReferral),
    .prepare = openExaminations,
    .fill = fillFactorReferral,
    .around = withLastContract,
    .body = [] { return factorReferralBody(ReferralForm::collapsing); },
}};

} // namespace
