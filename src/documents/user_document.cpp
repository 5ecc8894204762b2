/*
 * Defines a document whose text the user can write, with a starting body, its tags and their
 * values. DeclareTags and SetTagsValues must name the same tags, and both take the weekdays from
 * one table, Monday first.
 */
#include "documents/user_document.h"

#include "documents/catalogue/document_forms.h"
#include "documents/documents_module.h"
#include "documents/engine/tag_modifiers.h"
#include "documents/serial_period.h"
#include "foundation/main_var.h"
#include "platform/system/format_date.h"

using namespace Qt::StringLiterals;

namespace {

// The coming Monday and the days after it.
constexpr QStringView nextWeekdays[] = {u"#NastPn#", u"#NastWt#", u"#NastŚr#", u"#NastCz#",
                                        u"#NastPi#", u"#NastSo#", u"#NastNd#"};

} // namespace

RMLUserDefined::RMLUserDefined(int _Ide, const QString &_Nazwa, const ctSet &_CommonTagsCollection)
    : TRML(_Ide, _Nazwa, u"_pu"_s, pageSettings({.fontSize = 8, .headerFooter = false})) {
    CommonTagsCollection = _CommonTagsCollection;
}

void RMLUserDefined::AddBody() {
    Lines += u"<CENTER><font SIZE=\"+2\"><B>#TytułDokumentu#</B></font></CENTER>"_s;
}

void RMLUserDefined::DeclareTags() {
    AddTag(u"#HTMLTitle#"_s, u"Tytuł pliku HTML"_s);
    AddTag(u"#TytułDokumentu#"_s, u"Tytuł dokumentu"_s);
    AddTag(u"#AktualnaData#"_s);
    for (const QStringView name : nextWeekdays)
        AddTag(name.toString());
    AddTag(u"#Data_Od#"_s);
    AddTag(u"#Data_Do#"_s);
}

void RMLUserDefined::SetTagsValues() {
    // The hook for common values is optional; without it only the tags below are set.
    if (RmlDM->SetCommonValues)
        RmlDM->SetCommonValues(Lines, CommonTagsCollection);
    SetTagValue(u"#HTMLTitle#"_s, Nazwa.toUpper(), emptyCell);
    SetTagValue(u"#TytułDokumentu#"_s, Tytul.toUpper());
    const TDateTime today = MainVar::mainCurDate;
    SetTagValue(u"#AktualnaData#"_s, dateToStr(today), emptyCell);
    // Days count from 1 for Sunday. On a Sunday (8 - 1) % 7 is 0, so Monday is tomorrow; on a
    // Monday (8 - 2) % 7 is 6, which gives the Monday a week later, never today.
    TDateTime day = today + 1 + (8 - dayOfWeek(today)) % 7;
    // Each step moves one day on, so the names must stay in the order of the week.
    for (const QStringView name : nextWeekdays)
        SetTagValue(name.toString(), dateToStr(day++), emptyCell);
    const SerialPeriod period = serialPeriod();
    SetTagValue(u"#Data_Od#"_s, dateText(period.SeryjneOd), emptyCell);
    SetTagValue(u"#Data_Do#"_s, dateText(period.SeryjneDo), emptyCell);
}
