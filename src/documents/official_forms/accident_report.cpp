// The report on an accident at work: a form for the accident team, filled with what identifies the firm and
// the injured employee.

#include "documents/catalogue/built_in_document.h"
#include "documents/engine/boxes.h"
#include "documents/values/identity_document.h"
#include "foundation/my_lib_text.h"
#include "main/data.h"

using namespace Qt::StringLiterals;

namespace {

const DocumentContent::Registration accidentReport{{
    .document = 126,
    .tags = {{u"#Obcokrajowiec#", u"Czy Polak czy obcokrajowiec"},
             {u"#NIP_w_polach#", u"NIP firmy w polach"}},
    .prepare = openPersonalData,
    .fill =
        [](BuiltInDocument &document) {
            static constexpr BoxStyle style{
                .width = 24, .height = 24, .letter = u"<B><FONT SIZE=\"+1\">%1</FONT></B>"};
            document.set(u"#HTMLTitle#", u"Protokół powypadkowy"_s);
            document.set(u"#Obcokrajowiec#", hasIdentityCard() ? u"0"_s : u"1"_s);
            document.set(u"#NIP_w_polach#", boxes(OnlyDigits(DM->FirmT[u"NIP"].AsString()), 10, style));
        },
}};

} // namespace
