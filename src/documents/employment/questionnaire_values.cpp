/*
 * Supplies the values that filled questionnaires have in common: a list of tags to which the
 * caller adds its own, the photo with a flag for its absence, and the statement that answers agree
 * with an identity document. The setters read the row on which PDM->PracDaneT stands, so that
 * table must be open before they run. The wording with dots needs no data; a caller can pass it as
 * the fallback of the identity statement.
 */
#include "documents/employment/questionnaire_values.h"

#include "documents/earnings_certificate/certificate_cells.h"
#include "documents/engine/picture_file.h"
#include "personnel/personnel_module.h"
#include "tables/column_rights.h"

using namespace Qt::StringLiterals;

std::vector<DocumentContent::Tag> questionnaireTags(std::initializer_list<DocumentContent::Tag> more) {
    std::vector<DocumentContent::Tag> tags = {
        {u"#Zdjęcie#", u"Zdjęcie pracownika"},
        {u"#BrakZdjęcia#", u"czy nie ma zdjęcia pracownika (IF..ENDIF)"},
        {u"#Oświadczenie#", u"Oświadczenie osoby wypełniającej kwestionariusz"}};
    tags.insert(tags.end(), more);
    return tags;
}

void setPhoto(BuiltInDocument &document) {
    const auto &person = PDM->PracDaneT;
    const TField &picture = person[u"Zdjecie"];
    // A picture that is hidden from the user gives the same empty path as a missing one, so the
    // flag below is then set as well.
    const QString photo = isHiddenFromUser(picture) ? QString() : pictureFile(picture);
    document.set(u"#Zdjęcie#", photo, {});
    document.setFlag(u"#BrakZdjęcia#", photo.isEmpty());
}

QString statementToComplete() {
    // Twenty points make 39 characters: ". " twenty times, less the blank at the end.
    const auto room = [](int points) { return u". "_s.repeated(points).trimmed(); };
    return u"Oświadczam, że dane zawarte w pkt.1,2,4 i 6 są zgodne z dowodem osobistym %1 wydanym przez %2"_s
        .arg(room(20), room(54));
}

void setIdentityStatement(BuiltInDocument &document, QStringView points, const TagText &withoutEither) {
    const auto &person = PDM->PracDaneT;
    const QString agrees = u"Oświadczam, że dane zawarte w %1 są zgodne z "_s.arg(points);
    TagText statement = withoutEither;
    // The passport is looked at only when the card's text comes back empty. With neither, the
    // statement stays as the caller gave it, without the points.
    if (const QString card = asUserMaySee(person[u"Seria_i_nr_DO"]); !card.isEmpty())
        statement = TagText::markup(
            agrees + u"dowodem osobistym %1 wydanym przez %2"_s.arg(
                         highlighted(card), highlighted(asUserMaySee(person[u"Organ_wydajacy_DO"]))));
    else if (const QString passport = asUserMaySee(person[u"Paszport"]); !passport.isEmpty())
        statement = TagText::markup(agrees + u"paszportem nr "_s + highlighted(passport));
    document.set(u"#Oświadczenie#", statement);
}
