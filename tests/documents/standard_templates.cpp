// The standard templates of all built-in documents.

#include "documents/catalogue/document_forms.h"
#include "documents/documents_module.h"
#include "interface/r_api_documents.h"
#include "modules/session.h"

using namespace Qt::StringLiterals;

namespace {

using StandardTemplates = Session;

TEST_F(StandardTemplates, NameOnlyTagsThatExist) {
    ASSERT_TRUE(RApi::CreateMakiety()) << MainVar::mainLastError.toStdString();
    for (const auto &document : RmlDM->Items) {
        TRMLCfg settings;
        const QString file = document->stdCreateFile();
        EXPECT_EQ(RmlDM->readTemplate(file), document->Lines) << file.toStdString();
        MainVar::mainLastError.clear();
        document->Preview({.mode = previewNoData, .FileName = file, .WarningMode = wrnAloud}, settings);
        EXPECT_TRUE(document->compileOK)
            << document->Nazwa.toStdString() << ": " << MainVar::mainLastError.toStdString();
    }
}

TEST_F(StandardTemplates, CatalogueBeginsAnewWithEachCall) {
    ASSERT_TRUE(RApi::CreateMakiety()) << MainVar::mainLastError.toStdString();
    const int documents = RmlDM->Count(), tags = RmlDM->CommonTags.count();
    EXPECT_EQ(documents, int(documentForms().size())); // none is missing
    EXPECT_GT(tags, 1000);
    for (const QString &tag : {u"#P_Nazwisko#"_s, u"#F_Miejscowość#"_s, u"#D_Pan/Pani#"_s, u"#SQL_99#"_s})
        EXPECT_TRUE(RmlDM->CommonTags.contains(tag)) << tag.toStdString();
    ASSERT_TRUE(RApi::CreateMakiety());
    EXPECT_EQ(RmlDM->Count(), documents);
    EXPECT_EQ(RmlDM->CommonTags.count(), tags);

    QString file = u"untouched"_s;
    EXPECT_FALSE(RApi::PreviewMakieta(899, {}, {}, file));
    EXPECT_EQ(file, u"untouched");
}

} // namespace
