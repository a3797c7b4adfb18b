@echo off
rem Starts Orivane on Windows. Needs the .NET SDK. play --help lists the options.
setlocal
set DOTNET_CLI_TELEMETRY_OPTOUT=1
set DOTNET_NOLOGO=1
set code=1

for /f "delims=." %%v in ('dotnet --list-sdks 2^>nul') do if %%v geq 10 goto start
echo Orivane needs the .NET 10 SDK: https://dotnet.microsoft.com/download>&2
goto end

:start
echo Building what changed ...
dotnet run --project "%~dp0src\Desktop" -c Release -- %*
set code=%errorlevel%

:end
rem After a double click or from a shortcut, the window would close before the reason can be read.
rem Unlike "pause", this never holds up a script for good.
if not %code%==0 "%SystemRoot%\System32\timeout.exe" /t 600 2>nul
exit /b %code%
