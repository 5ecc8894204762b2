#pragma once

#include "platform/ado/session.h"
#include "platform/system/exception.h"

#include <QStringList>

#include <deque>

// A server that notes what it is sent and gives the answers that a test has laid ready, else no rows.
struct RecordingServer {
    struct Statement {
        QString text;
        std::vector<Variant> parameters;
        int timeout;
    };
    std::vector<Statement> statements;
    std::deque<ado::Result> answers;
    bool failing = false;

    std::unique_ptr<ado::Session> open();
};

// Rows of texts under the named columns.
ado::Result textRows(const QStringList &columns, const std::vector<QStringList> &rows);
