// Referrals to medical examinations.

#include "documents/documents_module.h"
#include "documents/employment/workplace_factors.h"
#include "documents/engine/utf16_file.h"
#include "hr/administration_module.h"
#include "interface/r_api_documents.h"
#include "personnel/staff.h"

using namespace Qt::StringLiterals;

namespace {

// A factor counts once however many of its options are marked: wysokosc with two options gives 1.
// An option without its factor, such as wysokoscpow3m alone, gives 0.
TEST(WorkplaceFactors, CountOnceWithTheirOptions) {
    // These neighbouring days lie on either side of a change of rules: kierowpojazdkat counts for
    // a referral of 1 May 2021 but no longer for one of 2 May. A referral without a date, 0, is
    // treated like the older one.
    const TDateTime older = encodeDate(2021, 5, 1), newer = encodeDate(2021, 5, 2);
    const struct {
        std::vector<QStringView> occurring;
        TDateTime referral;
        int count;
    } cases[] = {
        {{}, newer, 0},
        {{u"Halas", u"Pyl1", u"Hiv"}, newer, 3},
        {{u"wysokosc", u"wysokoscdo3m", u"wysokoscmaszty"}, newer, 1},
        {{u"wysokoscpow3m"}, newer, 0},
        {{u"kierowpojazdkat"}, older, 1},
        {{u"kierowpojazdkat"}, 0, 1},
        {{u"kierowpojazdkat"}, newer, 0},
        {{u"kierowpojazdkat", u"kiersam"}, older, 1},
    };
    for (const auto &each : cases)
        EXPECT_EQ(countFactors([&](QStringView key) { return std::ranges::count(each.occurring, key) > 0; },
                               each.referral),
                  each.count);
}

struct Referrals : Staff {
    // The lines are joined into one text so that tests can search the whole document. A failed
    // preview is reported with its reason, but the method still returns.
    QString print(int document) {
        QString file;
        EXPECT_TRUE(RApi::PreviewMakieta(document, {}, {}, file)) << MainVar::mainLastError.toStdString();
        return readUtf16File(file).join(u'\n');
    }
};

TEST_F(Referrals, ShowTheLastContractAndTheFactorsOfTheExamination) {
    hire();
    employ(day(2024, 2, 1));
    BDM->ZestawBadanT->Reopen();
    add(*BDM->ZestawBadanT,
        {{u"B_nazwa", u"Biuro"_s}, {u"B_halas_czy", true}, {u"B_halas_pomiary", u"75 dB"_s}});
    // The referral takes the key of the set, so the set must be added first. Noise is the only
    // factor marked in it.
    add(*PDM->BadaniaT, {{u"Data_skierow", Variant::dateTime(day(2024, 1, 20))},
                         {u"X_IZestawBadan", BDM->ZestawBadanT[u"X_I"].AsInteger()}});
    ASSERT_TRUE(RApi::CreateMakiety()) << MainVar::mainLastError.toStdString();

    const QString collapsing = print(59);
    EXPECT_TRUE(collapsing.contains(u"hałas") && collapsing.contains(u"75 dB"));
    EXPECT_FALSE(collapsing.contains(u"ultradźwięki"));
    EXPECT_EQ(collapsing.count(u"nie występują"), 4); // in the four other sections
    EXPECT_TRUE(collapsing.contains(u"20-01-2024"));
    // Unlike 59, document 58 also lists factors that are not marked.
    EXPECT_TRUE(print(58).contains(u"ultradźwięki"));
    // Document 6 reads the harmful factors from the contract, as the next test shows, so the noise
    // in the set does not appear.
    EXPECT_TRUE(print(6).contains(u"Na ww. stanowisku nie występują czynniki"));
}

// A template of the host's own needs no common tag of the tables from which the document's own tags come.
TEST_F(Referrals, OpenWhatTheyReadAndStoreNothing) {
    hire();
    employ(day(2024, 2, 1));
    add(*PDM->UmPracaT, {{u"Data_zawarcia_umowy", day(2024, 2, 1)}});
    add(*PDM->BadaniaT, {{u"Data_skierow", Variant::dateTime(day(2024, 1, 20))}});
    PDM->PracDaneT->Reopen();
    change(*PDM->PracDaneT, {{u"Paszport", u"AB1234567"_s}});
    ASSERT_TRUE(RApi::CreateMakiety()) << MainVar::mainLastError.toStdString();
    // The template consists of the standard settings and a single line, so no other tag can cause
    // a table to be opened.
    const auto printOwn = [](int number, const QString &line) {
        TRML *document = RmlDM->document(number);
        QStringList lines;
        document->WriteCfg(lines, document->stdCfg);
        TRMLCfg settings;
        return readUtf16File(
                   document->Preview({.source = presourceFromLines, .SourceLines = lines + QStringList(line)},
                                     settings))
            .join(u'\n');
    };
    // With both tables closed, the values can only appear if the preview opens what it needs.
    PDM->BadaniaT->Close();
    PDM->PracDaneT->Close();
    EXPECT_TRUE(printOwn(58, u"#AktualnaData# #SK_PESEL#"_s).contains(u"20-01-2024 AB1234567, paszport"));
    // The print above may have opened this table, so it is closed again.
    PDM->PracDaneT->Close();
    EXPECT_TRUE(printOwn(25, u"#Oświadczenie#"_s).contains(u"AB1234567"));

    // The edit is left unposted. The paper must show the typed value without posting or cancelling
    // it, and after Cancel the stored column is still empty.
    PDM->UmPracaT->Edit();
    PDM->UmPracaT[u"Czynniki_szkodliwe"].SetAsString(u"pyły"_s);
    EXPECT_TRUE(print(6).contains(u"pyły"));
    EXPECT_TRUE(PDM->UmPracaT->Editing());
    PDM->UmPracaT->Cancel();
    EXPECT_EQ(stored(u"SELECT Czynniki_szkodliwe FROM UMPRACA"_s), QStringList(QString()));
}

} // namespace
