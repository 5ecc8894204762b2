#pragma once

#include "documents/engine/utf16_file.h"
#include "interface/r_api_documents.h"
#include "personnel/under_contract.h"

#include <QRegularExpression>

// Papers about somebody under contract, as people read them.
class Papers : public UnderContract {
protected:
    void SetUp() override {
        UnderContract::SetUp();
        ASSERT_TRUE(RApi::CreateMakiety()) << MainVar::mainLastError.toStdString();
    }

    // The text of the page, in one line.
    static std::string print(int document) {
        QString file;
        EXPECT_TRUE(RApi::PreviewMakieta(document, {}, {}, file)) << MainVar::mainLastError.toStdString();
        QString text = readUtf16File(file).join(u' ');
        text.replace(
            QRegularExpression(QStringLiteral("</td>|<br>"), QRegularExpression::CaseInsensitiveOption),
            QStringLiteral(" "));
        text.remove(QRegularExpression(QStringLiteral("<STYLE.*</STYLE>|<[^>]*>")));
        return text.replace(QStringLiteral("&nbsp;"), QStringLiteral(" ")).simplified().toStdString();
    }
};
