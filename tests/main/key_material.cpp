#include "main/connected_modules.h"
#include "platform/system/settings_file.h"
#include "support/certificate.h"
#include "tables/field_crypt.h"

#include <QDir>
#include <QSet>

using namespace Qt::StringLiterals;
using namespace MainVar;

namespace {

class KeyOfCodedColumns : public ConnectedModules {
protected:
    void TearDown() override {
        setFieldKey({});
        ConnectedModules::TearDown();
    }

    void setSeed(const QString &seed) const {
        SettingsFile(mainApplicationDataDir + mainMainIni).writeString(section, u"Seed"_s, seed);
    }
    void switchOn(int level, const QString &signature = {}) const {
        ASSERT_TRUE(DM->ConnectBinToSQLServer());
        DM->WriteProgramIniBool(section, u"Encrypt"_s, true);
        DM->WriteProgramIniInt(section, u"Key"_s, level);
        DM->WriteProgramIniString(section, u"Cert"_s, u"Płace"_s);
        DM->WriteProgramIniString(section, u"Signature"_s, signature);
    }
    static void addCertificate(const QString &name, const TestCertificate &pair) {
        QDir(mainApplicationDataDir).mkdir(u"Certificates"_s);
        QFile file(mainApplicationDataDir + u"Certificates/"_s + name);
        ASSERT_TRUE(file.open(QIODevice::WriteOnly));
        file.write(pair.certificate + pair.key);
    }

    const QString section = u"DBaseEncrypt"_s;
    // Of the seed "ziarno" at level 1. Should it ever change, no coded database could be read any more.
    const QString knownSignature = u"20419420922513896204114185245237250125387116"_s;
};

} // namespace

TEST_F(KeyOfCodedColumns, EachLevelHasItsOwnKeyUntilCodingIsSwitchedOff) {
    setSeed(u"ziarno"_s);
    addCertificate(u"a.pem"_s, makeCertificate("Płace"));
    QSet<QByteArray> keys;
    for (const int level : {0, 1, 2, -1}) {
        switchOn(level, level == 1 ? knownSignature : QString());
        EXPECT_TRUE(DM->CheckEncryptionKey()) << level;
        EXPECT_EQ(mainFieldKey.size(), 128);
        keys += mainFieldKey;
    }
    EXPECT_EQ(keys.size(), 3);

    // What is coded already must stay readable.
    DM->WriteProgramIniBool(section, u"Encrypt"_s, false);
    EXPECT_TRUE(DM->CheckEncryptionKey());
    EXPECT_TRUE(!mainFieldKey.isEmpty() && !writesCoded());
    DM->WriteProgramIniString(section, u"Signature"_s, knownSignature);
    EXPECT_TRUE(DM->CheckEncryptionKey());
    EXPECT_TRUE(mainFieldKey.isEmpty() && !mainFieldEncryption) << "with another key";
}

TEST_F(KeyOfCodedColumns, WithoutTheRightKeyNothingStaysConnected) {
    const struct {
        QString seed;
        int level;
        QString signature;
    } cases[] = {
        {u"inne"_s, 1, knownSignature}, {u"ziarno"_s, 0, knownSignature}, {{}, 0, {}}, {u"ziarno"_s, -1, {}}};
    for (const auto &[seed, level, signature] : cases) {
        setSeed(seed);
        switchOn(level, signature);
        mainLastError.clear();
        EXPECT_FALSE(DM->CheckEncryptionKey());
        EXPECT_EQ(mainLastError, u"Niezgodny klucz szyfrowania"_s);
        EXPECT_TRUE(mainFieldKey.isEmpty() && !mainBinConnection);
    }
    addCertificate(u"expired.pem"_s, makeCertificate("Płace", -7200, -3600));
    switchOn(2);
    EXPECT_EQ(failureOf([] { DM->CheckEncryptionKey(); }), u"Brak certyfikatu"_s);
    EXPECT_EQ(mainBinConnection, nullptr);
}
