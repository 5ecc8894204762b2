#pragma once

#include "main/main_components.h"

// Who is let in, and for how long. Sessions know of each other through the rows of USERS alone: one sets
// X_ForceEnd or X_Idle_Time there, and the session of that user reacts at its next check.
class Sessions : public virtual MainComponents {
public:
    Sessions();

    // --- The login. A refusal is an exception with the reason ---

    // Once the password is proven: refuses an account that is switched off, expired, blocked or at work
    // elsewhere, else marks it as in use. UserT is left on the user.
    void CheckUserAdmission(int Ide);
    // The same for a user whom a sibling program has admitted already: his mark is neither tested nor set.
    void CheckUserAccount(int Ide);
    void CheckIfNotBlocked(); // the user on whom UserT stands
    bool CheckIfUserBlocked(int Ide);
    bool CheckIfUserStillWorks(int Ide); // his session has 15 pauses to answer
    std::function<void()> pauseOfProbe;  // a second

    // --- The running session ---

    // Ends the program (EndProgram) when the administrator or the time limit says so, and answers a probe.
    // Outside TimerMode the reason is thrown as well, since the caller's work has lost its connections.
    void CheckIfYouAreStillConnected(bool TimerMode);

private:
    void locateValidAccount(int Ide);
    void refuseWhenBlocked();
    TADOQuery &askAboutUser(QStringView columns, int Ide);
    bool readOwnSession();
    void endSession(const QString &reason, bool warn);
};
