/*
 * Lets tests read printed documents as plain text: SetUp prepares the documents after the
 * fixture's own setup, which has to come first, and print previews one, picks the file of the
 * wanted page and strips its markup.
 */
#pragma once

#include "documents/engine/utf16_file.h"
#include "interface/r_api_documents.h"
#include "personnel/under_contract.h"

#include <QRegularExpression>

// Papers about the fixture's employee, as people read them.
template <typename Fixture>
class PapersOf : public Fixture {
protected:
    void SetUp() override {
        Fixture::SetUp();
        ASSERT_TRUE(RApi::CreateMakiety()) << MainVar::mainLastError.toStdString();
    }

    // The text of a page, in one line.
    static std::string print(int document, int page = 1) {
        QString file;
        EXPECT_TRUE(RApi::PreviewMakieta(document, {}, {}, file)) << MainVar::mainLastError.toStdString();
        file.replace(QStringLiteral("1.htm"), QStringLiteral("%1.htm").arg(page));
        QString text = readUtf16File(file).join(u' ');
        // Cell ends and line breaks turn into spaces before the tags go, or the digits of
        // neighbouring boxes would run together.
        text.replace(
            QRegularExpression(QStringLiteral("</td>|<br>"), QRegularExpression::CaseInsensitiveOption),
            QStringLiteral(" "));
        text.remove(QRegularExpression(QStringLiteral("<STYLE.*?</STYLE>|<[^>]*>")));
        return text.replace(QStringLiteral("&nbsp;"), QStringLiteral(" ")).simplified().toStdString();
    }
};

using Papers = PapersOf<UnderContract>;
