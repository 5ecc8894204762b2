/*
 * Declares and fills the tags for the employee's place in the firm. Both functions walk the same
 * table, so a tag added there is declared and set together.
 */
#include "documents/employment/place_of_work.h"

#include "documents/engine/open_tables.h"
#include "personnel/personnel_module.h"
#include "tables/column_rights.h"

namespace {

constexpr struct {
    QStringView tag, column;
} places[] = {{u"#P_Oddzial#", u"Oddzial"},
              {u"#P_Dzial#", u"Dzial"},
              {u"#P_Zespol#", u"Zespol"},
              {u"#P_Stanowisko#", u"Stanowisko"}};

} // namespace

std::vector<DocumentContent::Tag> withPlaceOfWork(std::vector<DocumentContent::Tag> own) {
    for (const auto &place : places)
        own.push_back({place.tag});
    return own;
}

void setPlaceOfWork(BuiltInDocument &document) {
    // Has to precede the reading of the columns below.
    openWithMasters(*PDM->ZatrT);
    // Values pass through asUserMaySee, so the user's rights to a column apply to the document
    // too.
    for (const auto &[tag, column] : places)
        document.set(tag, asUserMaySee(PDM->ZatrT->FieldByName(column)));
}
