// What applicants must be told of how their data are processed.

#include "documents/catalogue/built_in_document.h"

using namespace Qt::StringLiterals;

namespace {

const DocumentContent::Registration recruitmentInformation{{
    .document = 76,
    .fill =
        [](BuiltInDocument &document) {
            const QString subject =
                u"Informacje dotyczące przetwarzania danych osobowych%1 w procesie rekrutacji"_s;
            document.set(u"#HTMLTitle#", subject.arg(u""));
            document.set(u"#TytułDokumentu#", TagText::markup(subject.arg(u"<br>")));
        },
}};

} // namespace
