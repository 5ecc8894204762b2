#pragma once

// Of the employee on whom "DANE OSOBOWE" stands: Poles have an identity card, also those who live abroad for
// good; everybody else has a passport.
bool hasIdentityCard();
