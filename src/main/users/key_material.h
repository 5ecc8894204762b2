#pragma once

#include "main/main_components.h"

// The key of the coded columns. It is never stored: each program builds it from the seed in its settings file
// (key "Seed" of section "DBaseEncrypt"), so that the databases alone don't give their coded values away.
class KeyMaterial : public virtual MainComponents {
public:
    // After the common database is connected: puts the key in force that its settings ask for, or ends the
    // coding. Once that was switched off, the key serves for reading alone. False when that is not the key
    // the database was signed with; the last error says so. A missing certificate throws. Either way the
    // connections are gone: nothing may be written under a wrong key.
    bool CheckEncryptionKey();

    // Puts a key in force while mainFieldEncryption is set, else clears it. It is built from the seed (Level
    // 0), with the databases' prefix (1), or with the certificate whose common name is Cert (2); -1 changes
    // nothing. Certificates lie in the folder "CertStore" of the same section, else in "Certificates" beside
    // the settings file.
    void GetPrivateKey(int Level, const QString &Cert);

    static QString KeyFingerprint(); // of the key in force, as the setting "Signature" holds it

    // Signs the databases with the key in force, unless they are signed: from then on no program gets in with
    // another. Only once the connected firm holds names that are coded with it.
    void signWithKey();
    void forgetSignature(); // the settings of the key have changed
};
