// Every document is printed once about the same firm and employee, as a host would who has chosen the rows
// and options that it needs.

#include "documents/documents_module.h"
#include "documents/realistic_firm.h"

#include <QFileInfo>

using namespace Qt::StringLiterals;

namespace {

// A host's choices, where a document needs any.
struct Preparation {
    int document;
    void (*prepare)();
};
constexpr Preparation preparations[] = {
    {12, [] { PDM->FromPozlist = true; }}, // the bill of the position
    {14, [] { PDM->FromPozlist = true; }},
    {38, [] { MainVar::mainNoUmorgList = true; }},
};

void prepareFor(int document) {
    for (const Preparation &preparation : preparations)
        if (preparation.document == document)
            preparation.prepare();
}

QString printed(int document) {
    MainVar::mainLastError.clear();
    QString file;
    if (!RApi::PreviewMakieta(document, {}, {}, file)) {
        ADD_FAILURE() << document << ": " << MainVar::mainLastError.toStdString();
        return {};
    }
    return file;
}

// Pictures that the page names and that aren't there.
QStringList missingPictures(const QString &page) {
    QStringList missing;
    static const QRegularExpression picture(u"<img[^>]*src=\"?([^\" >]+)"_s,
                                            QRegularExpression::CaseInsensitiveOption);
    for (const auto &match : picture.globalMatch(page))
        if (!QFileInfo::exists(match.captured(1)))
            missing += match.captured(1);
    return missing;
}

} // namespace

TEST_F(RealisticFirm, PrintsEveryDocumentWithoutATagLeft) {
    static const QRegularExpression tag(u"#[^#;<>]+#"_s);
    for (const auto &document : RmlDM->Items) {
        prepareFor(document->Ide);
        const QString file = printed(document->Ide);
        if (file.isEmpty())
            continue;
        const QString page = readUtf16File(file).join(u'\n');
        EXPECT_FALSE(page.contains(tag))
            << file.toStdString() << ": " << tag.match(page).captured().toStdString();
        EXPECT_THAT(missingPictures(page), testing::IsEmpty()) << file.toStdString();
    }
}
