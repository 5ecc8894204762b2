#pragma once

// What a row of an employment's chain of contracts is (Typ_umowy).
enum tuOps {
    tuUmowa,
    tuZmiana,            // a change of terms
    tuWypowiedzenie,     // a notice of changed terms
    tuZakonczenie,       // the termination
    tuWczesniejszaUmowa, // asks for a contract before the first one, which is then stored as tuUmowa
};
