# Shared by ./play and ./test: says what this machine lacks, and builds projects.
export DOTNET_CLI_TELEMETRY_OPTOUT=1 DOTNET_NOLOGO=1

if ! dotnet --list-sdks 2> /dev/null | grep -E '^[1-9][0-9]\.' > /dev/null; then
  echo "Orivane needs the .NET 10 SDK: https://dotnet.microsoft.com/download" >&2; exit 1
fi
if [ ! -w ~ ]; then
  echo "Orivane keeps players' files in the home folder, and $(echo ~) can't be written. HOME=FOLDER $0 takes another one." >&2; exit 1
fi

build() {
  local log; log=$(mktemp)
  # Where /tmp is full, the compiler ends without a reason.
  if ! head -c 4194304 /dev/zero > "$log" 2> /dev/null; then
    echo "Building needs room in ${TMPDIR:-/tmp}." >&2; rm -f "$log"; return 1
  fi
  # The compiler runs too briefly to gain from improving its own code meanwhile.
  if ! DOTNET_TieredCompilation=0 dotnet build "$1" -c Release -v q --nologo > "$log" 2>&1; then
    { grep -E error "$log" | sort -u || cat "$log"; } | head -60 >&2 || true
    rm -f "$log"; return 1
  fi
  rm -f "$log"
}
