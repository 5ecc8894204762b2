"""A host program in Python: loads the built library through ctypes, as a .NET or Python user would.
The build is taken from $DADEVE_BIN, else from build/release/bin of the checkout."""
import ctypes as C, os, re, shutil, subprocess, sys, tempfile

T, O, I, F, D, P = "T", "O", "I", "F", "D", "P"
_TEXT = re.compile(rb"(?:..)*?(?=\0\0)", re.DOTALL)  # up to the first NUL of two bytes
CHECKOUT = os.path.dirname(os.path.dirname(os.path.dirname(os.path.realpath(__file__))))
BIN = os.environ.get("DADEVE_BIN", os.path.join(CHECKOUT, "build/release/bin"))
PASSWORD = "Haslo-Admina-1"


def fail(text):
    print(text)
    sys.exit(1)


def text_in(value):
    return None if value is None else C.create_string_buffer(value.encode("utf-16-le") + b"\0\0")


class Library:
    def __init__(self, name="libDADEve10.so"):
        path = os.path.join(BIN, name)
        if not os.path.exists(path):
            fail(f"{name} is not in build/release/bin")
        self.lib = C.CDLL(path)
        self.out = C.create_string_buffer(1 << 20)

    def call(self, name, args="", *values, result=None):
        """args: one letter a value, T text, I integer, F flag, D double; a last O adds an output text, which is
        returned."""
        f = getattr(self.lib, name)
        out = []
        for kind, value in zip(args, values):
            out.append(text_in(value) if kind == T else C.c_double(value) if kind == D else C.c_int32(int(value)))
        if args.endswith(O):
            C.memset(self.out, 0, 8)
            out.append(self.out)
        f.restype = {None: None, I: C.c_int32, F: C.c_int32, D: C.c_double}[result]
        r = f(*out)
        if result == F:
            r = bool(r & 0xFF)
        if args.endswith(O):
            return _TEXT.match(self.out).group().decode("utf-16-le")
        return r

    def error(self):
        return self.call("GetLastError", "O")

    def connect(self, folder, prefix="firma"):
        return self.call("LConnectBin", "ITTTTF", 1, prefix, folder, "", "sa", 0, result=F)

    def login(self, user="ADMIN", password=PASSWORD):
        return self.call("LoginUser", "TT", user, password, result=I)

    def open(self, table, **k):
        return self.call("OpenTable", "TF", table, 0, result=I)

    def get(self, h, field):
        return self.call("GetTableFieldAsString", "ITO", h, field)

    def rows(self, sql, common=True):
        """All rows of a query as texts (None for null), or raises RuntimeError with the library's message."""
        h = self.call("OpenQuery", "TF", sql, common, result=I)
        if not h:
            raise RuntimeError(self.error())
        n = self.call("GetTableFieldCount", "I", h, result=I)
        names = [self.call("GetTableFieldNameFromNr", "IIO", h, i) for i in range(n)]
        rows = []
        self.call("TableFirst", "I", h)
        while not self.call("TableEOF", "I", h, result=F):
            rows.append(
                [None if self.call("GetTableFieldIsNull", "IT", h, x, result=F) else self.get(h, x) for x in names]
            )
            self.call("TableNext", "I", h)
        self.call("QueryClose", "I", h)
        return rows


def setup(company=True):
    """A scratch folder with the common database and, if wanted, one company. Returns (folder, firm number)."""
    folder = tempfile.mkdtemp(prefix="dadeve-")
    env = dict(os.environ, DADEVE_ADMIN_PASSWORD=PASSWORD)
    tool = os.path.join(BIN, "dadeve-setup")
    if not os.path.exists(tool):
        fail("dadeve-setup is not in build/release/bin")
    base = ["--server", folder, "--database", "firma"]
    r = subprocess.run([tool, "create"] + base, env=env, capture_output=True, text=True)
    if r.returncode:
        fail("dadeve-setup create: " + (r.stderr or r.stdout).strip()[-180:])
    firm = 0
    if company:
        r = subprocess.run(
            [tool, "company"] + base + ["--name", "Próba Sp. z o.o."], env=env, capture_output=True, text=True
        )
        if r.returncode:
            fail("dadeve-setup company: " + (r.stderr or r.stdout).strip()[-180:])
        digits = [w for w in r.stdout.split() if w.isdigit()]
        firm = int(digits[-1]) if digits else 1
    return folder, firm


def host(company=True):
    """A connected, logged-in library on a scratch folder; removes the folder at the end of the process."""
    import atexit

    folder, firm = setup(company)
    atexit.register(shutil.rmtree, folder, True)
    lib = Library()
    if not lib.connect(folder):
        fail("LConnectBin: " + lib.error())
    if lib.login() != 1:
        fail("LoginUser ADMIN: " + lib.error())
    if company and not lib.call("ConnectDaneX", "I", firm, result=F):
        fail("ConnectDaneX: " + lib.error())
    lib.folder, lib.firm = folder, firm
    return lib
