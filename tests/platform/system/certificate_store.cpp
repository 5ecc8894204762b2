/*
 * Fills a temporary folder with PEM files step by step and checks which one a search by common
 * name returns. The files from a.pem to e.pem each fail one condition, so nothing is found until
 * g.pem arrives. The later f.pem then wins over it, which shows that the order of names decides
 * and not the order of writing.
 */
#include "platform/system/certificate_store.h"
#include "support/certificate.h"
#include "support/print_qstring.h"

#include <gtest/gtest.h>

#include <QFile>
#include <QTemporaryDir>

using namespace Qt::StringLiterals;

TEST(CertificateStore, TakesTheFirstUsableCertificate) {
    const QTemporaryDir folder;
    const auto put = [&](const QString &name, const QByteArray &bytes) {
        QFile file(folder.filePath(name));
        ASSERT_TRUE(file.open(QIODevice::WriteOnly));
        file.write(bytes);
    };
    const QByteArray name = "Płace Łódź";
    const TestCertificate expired = makeCertificate(name, -7200, -3600),
                          early = makeCertificate(name, 3600, 7200);
    const TestCertificate other = makeCertificate("Kadry"), first = makeCertificate(name),
                          second = makeCertificate(name);
    put(u"a.pem"_s, "no certificate at all");
    put(u"b.pem"_s, expired.certificate + expired.key);
    put(u"c.pem"_s, early.certificate + early.key);
    put(u"d.pem"_s, other.certificate + other.key);
    put(u"e.pem"_s, second.certificate); // without its key
    // The key belongs to the other certificate of the same name, so the pair must be refused.
    put(u"e.key"_s, first.key);
    // The folder ends in a backslash, which the search has to accept as a separator.
    const auto find = [&] { return findCertificate(folder.path() + u"\\"_s, QString::fromUtf8(name)); };
    EXPECT_FALSE(find());

    put(u"g.pem"_s, second.key + second.certificate);
    const auto late = find();
    put(u"f.pem"_s, first.certificate);
    put(u"f.key"_s, first.key);
    const auto found = find();
    // Stops here if either search failed, because the lines below dereference both.
    ASSERT_TRUE(late && found);
    EXPECT_EQ(found->commonName, QString::fromUtf8(name));
    EXPECT_EQ(found->serialNumber, u"1234"_s);
    EXPECT_EQ(found->fingerprint.size(), 64);
    EXPECT_NE(found->fingerprint, late->fingerprint);
    EXPECT_FALSE(findCertificate(u"/nowhere"_s, u"x"_s));
}
