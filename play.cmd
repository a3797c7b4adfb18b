@echo off
rem Starts Orivane on Windows. Needs the .NET SDK. play --help lists the options.
setlocal
set DOTNET_CLI_TELEMETRY_OPTOUT=1
set DOTNET_NOLOGO=1

for /f "delims=." %%v in ('dotnet --list-sdks 2^>nul') do if %%v geq 10 goto start
echo Orivane needs the .NET 10 SDK: https://dotnet.microsoft.com/download>&2
pause
exit /b 1

:start
echo Building what changed ...
dotnet run --project "%~dp0src\Desktop" -c Release -- %*
