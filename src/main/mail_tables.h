#pragma once

#include "main/main_components.h"

// The company's address book, and the messages that wait to be sent.
class MailTables : public virtual MainComponents {
public:
    MailTables();

    enum MailBookKind { firmAddress, ownerAddress, employeeAddress, ownAddress };
    // Only while the address book is open. An empty address removes the entry.
    void ActualMailBook(int Rodzaj, int Ide, const QString &Nazwa, const QString &Adres);
    void DeleteMailBook(int Rodzaj, int Ide);

    // Takes the first five files along.
    void InsertIntoMailBox(const QString &Adres, const QString &AdresDW, const QString &Temat,
                           const QString &Opis, TDateTime DataCzas, const QStringList &Files);

    bool InMailForm = false; // the host shows the address book: entries of the system can't be changed

private:
    void MailBookTAfterOpen();
    void protectEntriesOfSystem();
    bool findEntry(int Rodzaj, int Ide);
};
