/*
 * Derives the key for coded columns and decides whether it may be used. CheckEncryptionKey reads
 * the settings, GetPrivateKey builds the key from the seed in the settings file, and
 * KeyFingerprint is compared with the signature kept among the program's settings. signWithKey
 * stores that signature once coded names show that the key in force fits the data.
 * mainFieldEncryption must be set before GetPrivateKey, which otherwise sets an empty key.
 */
#include "main/users/key_material.h"

#include "foundation/main_var.h"
#include "main/data.h"
#include "platform/ado/ado_query.h"
#include "platform/system/certificate_store.h"
#include "platform/system/settings_file.h"
#include "platform/system/system_path.h"
#include "tables/field_crypt.h"
#include "tables/rows_by_sql.h"

#include <QCryptographicHash>

using namespace Qt::StringLiterals;
using namespace MainVar;

namespace {

enum KeyLevel { keyUnchanged = -1, keyOfSeed = 0, keyOfDatabase = 1, keyOfCertificate = 2 };

const QString section = u"DBaseEncrypt"_s, signatureKey = u"Signature"_s;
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

// The seed alone serves level 0 and any level other than 1 and 2. At level 1 another database name
// gives another key, at level 2 a certificate with another serial number does.
QByteArray keyOfLevel(int level, const QString &certificate) {
    QString text = fileSetting(u"Seed");
    if (text.isEmpty())
        throw Exception(wrongKey);
    if (level == keyOfDatabase)
        text += mainSQLDatabase;
    else if (level == keyOfCertificate)
        text += certificateText(certificate);
    return keyOf(text);
}

} // namespace

void KeyMaterial::GetPrivateKey(int Level, const QString &Cert) {
    if (Level == keyUnchanged)
        return;
    setFieldKey(mainFieldEncryption ? keyOfLevel(Level, Cert) : QByteArray());
}

// Of a digest: bytes of the key itself would stand readable among the settings.
QString KeyMaterial::KeyFingerprint() {
    // Numbers are joined without padding, so bytes 7 and 12 give "712"; stored signatures depend
    // on this form.
    QString numbers;
    for (const char byte : QCryptographicHash::hash(mainFieldKey, QCryptographicHash::Sha256).first(16))
        numbers += QString::number(quint8(byte));
    return numbers;
}

namespace {

// What is read plain but stored longer is coded with the key in force. Under another one it stays as it is.
bool hasNamesOfKey() {
    const auto names =
        selectRows(u"SELECT TOP 50 [Nazwisko], LEN([Nazwisko]) FROM PRACOWNK ORDER BY [X_I] DESC"_s);
    // LEN counts the stored text on the server, AsString the text as read: 5 letters against a LEN
    // of 24 show a coded name.
    for (; names->Active() && !names->Eof(); names->Next())
        if (names->Fields()[1]->AsInteger() > names->Fields()[0]->AsString().size())
            return true;
    return false;
}

} // namespace

void KeyMaterial::signWithKey() {
    // A signature that exists isn't overwritten here; forgetSignature has to clear it first.
    if (mainFieldEncryption && writesCoded() &&
        DM->ReadProgramIniString(section, signatureKey, {}).isEmpty() && hasNamesOfKey())
        DM->WriteProgramIniString(section, signatureKey, KeyFingerprint());
}

void KeyMaterial::forgetSignature() {
    if (!DM->ReadProgramIniString(section, signatureKey, {}).isEmpty())
        DM->WriteProgramIniString(section, signatureKey, {});
}

namespace {

bool isSignedWithKey() {
    const QString signature = DM->ReadProgramIniString(section, signatureKey, {});
    // No signature counts as a match, as there is nothing to compare with.
    return signature.isEmpty() || signature == KeyMaterial::KeyFingerprint();
}

// Somebody has switched the coding off. Without the right key people can work, as nothing is written with it.
void keepKeyForReading() {
    try {
        // A stored -1 is raised to 0, as this key has to be derived anew.
        setFieldKey(keyOfLevel(std::max(DM->ReadProgramIniInt(section, u"Key"_s, keyOfSeed), int(keyOfSeed)),
                               DM->ReadProgramIniString(section, u"Cert"_s, {})),
                    FieldKeyUse::readOnly);
        if (isSignedWithKey())
            return;
    } catch (const Exception &) {
    }
    setFieldKey({});
}

} // namespace

bool KeyMaterial::CheckEncryptionKey() {
    const auto isOn = [](bool unlessStored) {
        return DM->ReadProgramIniBool(section, u"Encrypt"_s, unlessStored);
    };
    mainFieldEncryption = isOn(false);
    if (!mainFieldEncryption) {
        // The two defaults tell a missing setting from one that is off: true here means that
        // nothing is stored, so no key is kept for reading.
        isOn(true) ? setFieldKey({}) : keepKeyForReading();
        return true;
    }
    try {
        GetPrivateKey(DM->ReadProgramIniInt(section, u"Key"_s, keyOfSeed),
                      DM->ReadProgramIniString(section, u"Cert"_s, {}));
        if (mainFieldKey.isEmpty() || !isSignedWithKey())
            throw Exception(wrongKey);
        return true;
    } catch (const Exception &error) {
        // The key goes first, before the program is told to end. A wrong key then returns false,
        // while any other error, such as a missing certificate, goes on to the caller.
        setFieldKey({});
        DM->EndProgram(error.message());
        if (error.message() != wrongKey)
            throw;
        return false;
    }
}
