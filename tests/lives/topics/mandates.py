"""What contractors are paid and insured for is by the law: each row of the page's part about them, and then somebody's
life by mandates (../contractors.py), with studies that end and illness."""
from contractors import contractors_firm, contractors_life
from lives import *
from pages import rows, settings, values as columns_in

PAYOUT = 107


def wrong_example(lib, firm, row):
    """What is left of 3,000.00."""
    month = date(2026, 1, 1), date(2026, 1, 31)
    today(month[0])
    who = new_employee(lib, "Wilk", "Jan", date(1985, 3, 12), Umowa_o_prace=False)
    for name, columns in settings(row["Besides"], *month)[0]:
        change(lib, name, **columns)
    insurances = {name: bool(value) for name, value in columns_in(row[f'"{MANDATES}"']).items()}
    add_civil_contract(lib, *month, 3000, **insurances)
    return differences(run(lib, firm.mandates, month[1], who).fields, {PAYOUT: float(row["Example"])})


def firm(lib):
    return Person(rows=rows("pay_components.md", MANDATES), **vars(contractors_firm(lib)))


def life(lib, firm, seed):
    row = firm.rows[seed % len(firm.rows)]
    wrong = wrong_example(lib, firm, row)
    return f"{row['What you pay']}: {wrong}" if wrong else contractors_life(lib, firm, seed)


live(firm, life)
