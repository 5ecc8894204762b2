#include "main/users/key_material.h"

#include "foundation/main_var.h"
#include "main/data.h"
#include "platform/system/certificate_store.h"
#include "platform/system/settings_file.h"
#include "platform/system/system_path.h"
#include "tables/field_crypt.h"

#include <QCryptographicHash>

using namespace Qt::StringLiterals;
using namespace MainVar;

namespace {

enum KeyLevel { keyUnchanged = -1, keyOfSeed = 0, keyOfDatabase = 1, keyOfCertificate = 2 };

const QString section = u"DBaseEncrypt"_s;
const QString wrongKey = u"Niezgodny klucz szyfrowania"_s;

QString fileSetting(QStringView key) {
    return SettingsFile(mainApplicationDataDir + mainMainIni).readString(section, key);
}

QString certificateText(const QString &commonName) {
    const QString named = fileSetting(u"CertStore");
    const QString folder = named.isEmpty() ? mainApplicationDataDir + u"Certificates"_s : named;
    const auto found = findCertificate(systemPath(folder), commonName);
    if (!found)
        throw Exception(u"Brak certyfikatu"_s);
    return found->commonName + found->serialNumber + found->fingerprint;
}

// 128 bytes. Stored data depends on this: any change makes every coded column unreadable.
QByteArray keyOf(const QString &text) {
    QByteArray key;
    for (const char half : {'1', '2'})
        key += QCryptographicHash::hash(QByteArray(half + text.toUtf8()), QCryptographicHash::Sha512);
    return key;
}

} // namespace

void KeyMaterial::GetPrivateKey(int Level, const QString &Cert) {
    if (Level == keyUnchanged)
        return;
    if (!mainFieldEncryption)
        return setFieldKey({});
    QString text = fileSetting(u"Seed");
    if (text.isEmpty())
        throw Exception(wrongKey);
    if (Level == keyOfDatabase)
        text += mainSQLDatabase;
    else if (Level == keyOfCertificate)
        text += certificateText(Cert);
    setFieldKey(keyOf(text));
}

// Of a digest: bytes of the key itself would stand readable among the settings.
QString KeyMaterial::KeyFingerprint() {
    QString numbers;
    for (const char byte : QCryptographicHash::hash(mainFieldKey, QCryptographicHash::Sha256).first(16))
        numbers += QString::number(quint8(byte));
    return numbers;
}

bool KeyMaterial::CheckEncryptionKey() {
    mainFieldEncryption = DM->ReadProgramIniBool(section, u"Encrypt"_s, false);
    if (!mainFieldEncryption) {
        setFieldKey({});
        return true;
    }
    try {
        GetPrivateKey(DM->ReadProgramIniInt(section, u"Key"_s, keyOfSeed),
                      DM->ReadProgramIniString(section, u"Cert"_s, {}));
        const QString signature = DM->ReadProgramIniString(section, u"Signature"_s, {});
        if (mainFieldKey.isEmpty() || (!signature.isEmpty() && signature != KeyFingerprint()))
            throw Exception(wrongKey);
        return true;
    } catch (const Exception &error) {
        setFieldKey({});
        DM->EndProgram(error.message());
        if (error.message() != wrongKey)
            throw;
        return false;
    }
}
