#pragma once

#include "hr/trips_components.h"
#include "main/kept_for_company.h"

#include <QDeadlineTimer>

#include <functional>
#include <map>
#include <set>

struct PublishedRates;

// Currencies and their average rates, which the central bank publishes each working day.
class ExchangeRates : public virtual TripsComponents {
public:
    // The rate of a currency (a row of WALUTY) on the last working day up to dat, or with wczoraj before it.
    // 1 without a currency. A missing rate is fetched from the bank. One that it lacks too is 0, and is
    // reported once, after info, until rates are asked anew.
    double PobierzKursWaluty(TDateTime dat, bool wczoraj, int x_i_waluty, const QString &info);
    void forgetExchangeRates(); // another user may have entered or corrected one since

    // Store the bank's tables: the latest one, those of some days of a year (gives how many), one that was
    // saved as a file, which is then deleted.
    bool OdczytNBP(bool Silent);
    int OdczytArchiwalnyNBP(TDateTime BDate, TDateTime EDate, bool Silent);
    bool OdczytajNBPzPliku(const QString &tmpfile);
    // Runs a transaction for which everybody else waits, but doesn't let them wait for the bank too: one that
    // lacks a table is taken back, and repeated once the bank has been asked.
    void askBankOutside(const std::function<void()> &transaction);

    QString ListaWalut() const; // those of the current trip, as a table for its documents

    int CurrencyId(int curCountry) const; // by its place in the list of codes; -1 when the library lacks it

private:
    void forgetChangedRates();
    QString codeOfCurrency(int currency) const;
    struct StoredRate {
        double KURS;
        QString TABELA;
    };
    std::optional<StoredRate> storedRate(int currency, TDateTime day) const;
    bool download(const QString &address, const QString &file, bool silent);
    std::optional<QString> pageOfBank(const QString &address, bool silent);
    std::optional<QString> indexOfTables(int year, bool silent);
    bool readTable(const QStringList &names);
    void storeRates(const PublishedRates &table);

    struct KnownRates {
        std::map<std::pair<int, TDateTime>, double> lista_kursow;
        quint64 logMark = 0;              // up to there the company's log of writes is known
        std::set<TDateTime> withoutTable; // the bank had none for these days, or didn't answer
        QDeadlineTimer silence;           // it didn't answer, so until then nothing more is asked
    };
    KeptForCompany<KnownRates> known;
    bool bankHasToWait = false;
    std::set<TDateTime> askedOutside; // days of whose tables a repeated transaction has all there is
};
