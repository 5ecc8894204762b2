#pragma once

// What a row of an employment's chain of contracts is (Typ_umowy).
enum tuOps {
    tuUmowa,
    tuZmiana,            // a change of terms
    tuWypowiedzenie,     // a notice of changed terms
    tuZakonczenie,       // the termination
    tuWczesniejszaUmowa, // asks for a contract before the first one, which is then stored as tuUmowa
};

// For how long a contract is concluded (Rodzaj_umowy).
enum ruOps : int {
    ruNieokreslony,     // open-ended
    ruOkreslony,        // for a fixed term
    ruWykonaniaPracy,   // until a certain work is done
    ruOkresProbny,      // for a trial period
    ruZastepstwa,       // as a stand-in, for a fixed term
    ruPorodu,           // until the day of childbirth
    ruZastepstwaNieokr, // as a stand-in, until the other one is back
};

constexpr bool isFixedTerm(int kind) {
    return kind == ruOkreslony || kind == ruOkresProbny || kind == ruZastepstwa;
}

// Only a termination gives these an end. A code that is no kind is neither this nor fixed-term.
constexpr bool keepsNoEnd(int kind) {
    return kind == ruNieokreslony || kind == ruWykonaniaPracy || kind == ruPorodu ||
           kind == ruZastepstwaNieokr;
}

// Rodzaj_pracownika
namespace WorkerKind {
enum : int {
    whiteCollar,
    blueCollar,
    juvenileFirstYear,
    juvenileSecondYear,
    juvenileThirdYear,
    pupil,
    outworker,
    cooperativeFarmer,
    sportsScholar,
    convict,
};
constexpr bool isJuvenile(int kind) { return kind >= juvenileFirstYear && kind <= juvenileThirdYear; }
} // namespace WorkerKind
