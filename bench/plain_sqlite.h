/*
 * Copies an installation's database files into a temporary folder when constructed, and later
 * compares each copy with the present file to find the rows added or changed in between. Those
 * rows are read into memory first and only then written into the copy under a timer, so reading
 * and comparing are not measured. The object must therefore be made before the work it is to be
 * held against, and asked for the time after it. Rows deleted in between go unnoticed, because the
 * comparison starts from the rows that are there now.
 */
#pragma once

#include "platform/sqlserver/functions/collation.h"
#include "platform/system/exception.h"

#include <QDir>
#include <QElapsedTimer>
#include <QTemporaryDir>

#include <sqlite3.h>

#include <memory>

// Measures how long SQLite itself takes to store what an installation's databases hold more or otherwise than
// when this was made: the same rows with the same indexes, from memory, in one transaction for each database.
class PlainSqlite {
public:
    explicit PlainSqlite(const QString &installation)
        : installation(installation), copies(installation + QStringLiteral("-plain-XXXXXX")) {
        for (const QString &name : databases())
            QFile::copy(installation + u'/' + name, copies.filePath(name));
    }

    // Brings the copies up to date as it measures, so a second call finds just what changed since
    // the first, while rowsStored goes on adding up. For a database made after construction SQLite
    // creates an empty copy, which has no tables to compare.
    double secondsToStoreTheSame() {
        qint64 time = 0;
        for (const QString &name : databases()) {
            const Database database(copies.filePath(name), installation + u'/' + name);
            std::vector<NewRows> tables;
            for (const QByteArray &table : database.tables())
                tables.push_back(database.newRows(table));
            QElapsedTimer timer;
            timer.start();
            database.execute("BEGIN");
            for (const NewRows &rows : tables)
                database.store(rows);
            database.execute("COMMIT");
            time += timer.nsecsElapsed();
            for (const NewRows &rows : tables)
                rowsStored += rows.count();
        }
        return double(time) / 1e9;
    }
    qint64 rowsStored = 0;

private:
    struct Free {
        void operator()(sqlite3_value *value) const { sqlite3_value_free(value); }
        void operator()(sqlite3_stmt *statement) const { sqlite3_finalize(statement); }
    };
    using Statement = std::unique_ptr<sqlite3_stmt, Free>;

    struct NewRows {
        QByteArray table;
        QByteArrayList columns; // the row's number first
        // Row after row in one flat list: 12 values with 3 columns are 4 rows. newRows() puts in
        // at least the rowid, so count() does not divide by zero.
        std::vector<std::unique_ptr<sqlite3_value, Free>> values;

        qint64 count() const { return qint64(values.size()) / columns.size(); }
    };

    class Database {
    public:
        Database(const QString &copy, const QString &present) {
            sqlite3_open(copy.toUtf8(), &handle);
            sqlserver::registerCollation(handle);
            execute("ATTACH '" + present.toUtf8() + "' AS present");
        }
        ~Database() { sqlite3_close(handle); }
        Database(const Database &) = delete;

        Statement prepare(const QByteArray &sql) const {
            sqlite3_stmt *statement = nullptr;
            if (sqlite3_prepare_v2(handle, sql, -1, &statement, nullptr) != SQLITE_OK)
                throw Exception(QString::fromUtf8(sqlite3_errmsg(handle)));
            return Statement(statement);
        }
        void execute(const QByteArray &sql) const { sqlite3_step(prepare(sql).get()); }

        QByteArrayList tables() const {
            return texts("SELECT name FROM sqlite_schema WHERE type='table' AND name LIKE 'dbo.%'");
        }

        // Joins the present table to its copy by rowid. A missing partner shows as b.rowid IS
        // NULL; a changed row is found column by column with IS NOT, which also works for nulls:
        // NULL IS NOT 5 is true, NULL IS NOT NULL is false.
        NewRows newRows(const QByteArray &table) const {
            NewRows rows{.table = quoted(table), .columns = {"rowid"}};
            QByteArrayList differences = {"b.rowid IS NULL"};
            for (const QByteArray &column : texts("SELECT name FROM pragma_table_info('" + table + "')")) {
                rows.columns += quoted(column);
                differences += "a." + rows.columns.back() + " IS NOT b." + rows.columns.back();
            }
            const Statement select = prepare("SELECT a." + rows.columns.join(",a.") + " FROM present." +
                                             rows.table + " a LEFT JOIN main." + rows.table +
                                             " b ON b.rowid=a.rowid WHERE " + differences.join(" OR "));
            // SQLite keeps a column's value only until the next step, so each one is duplicated to
            // outlive the query.
            while (sqlite3_step(select.get()) == SQLITE_ROW)
                for (int column = 0; column < rows.columns.size(); ++column)
                    rows.values.emplace_back(sqlite3_value_dup(sqlite3_column_value(select.get(), column)));
            return rows;
        }

        void store(const NewRows &rows) const {
            if (rows.values.empty())
                return;
            const int width = int(rows.columns.size());
            const Statement insert =
                prepare("REPLACE INTO main." + rows.table + " (" + rows.columns.join(',') + ") VALUES (?" +
                        QByteArray(",?").repeated(width - 1) + ')');
            // Counts the parameters bound for the current row. With a width of 3, the third value
            // completes the row, runs the statement and sets the count back to 0.
            int column = 0;
            for (const auto &value : rows.values) {
                sqlite3_bind_value(insert.get(), ++column, value.get());
                if (column < width)
                    continue;
                if (sqlite3_step(insert.get()) != SQLITE_DONE)
                    throw Exception(QString::fromUtf8(sqlite3_errmsg(handle)));
                // A statement that has been stepped takes no new bindings until it is reset.
                sqlite3_reset(insert.get());
                column = 0;
            }
        }

    private:
        static QByteArray quoted(const QByteArray &name) { return '"' + name + '"'; }

        QByteArrayList texts(const QByteArray &sql) const {
            QByteArrayList all;
            for (const Statement query = prepare(sql); sqlite3_step(query.get()) == SQLITE_ROW;)
                all += reinterpret_cast<const char *>(sqlite3_column_text(query.get(), 0));
            return all;
        }

        sqlite3 *handle = nullptr;
    };

    QStringList databases() const {
        return QDir(installation).entryList({QStringLiteral("*.db")}, QDir::Files);
    }

    QString installation;
    QTemporaryDir copies;
};
