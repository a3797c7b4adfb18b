using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;
using Vortan.Backend;
using Vortan.Net;

namespace Vortan.Desktop;

/// <summary>Servers that were started by themselves, with src/Backend.</summary>
public sealed record ServerPlace(string Host, int Port)
{
    // As the servers choose them when nobody tells them otherwise.
    private const int UsualPort = 34210, GameAfterLogin = 1, WebAfterLogin = 2;

    public static ServerPlace Parse(string text)
    {
        var (host, port) = text.Split(':') is [var name, var number] ? (name, int.TryParse(number, out var given) ? given : 0) : (text, UsualPort);
        // The host also names a folder of this machine.
        if (host.Length == 0 || host.StartsWith('.') || !host.All(static c => char.IsAsciiLetterOrDigit(c) || c is '.' or '-') || port is < 1 or > ushort.MaxValue - WebAfterLogin)
            throw new FormatException("--connect takes a host and perhaps a port, for example localhost:34210.");
        return new ServerPlace(host, port);
    }

    /// <param name="authorityFile">The certificate of the authority that vouches for these servers.</param>
    public NetworkConfig Config(string authorityFile)
    {
        try
        {
            var authority = X509CertificateLoader.LoadCertificateFromFile(authorityFile);
            return LocalWorld.ConfigFor(new ServerAddresses(Host, Port, Port + GameAfterLogin, new Uri($"http://{Host}:{Port + WebAfterLogin}/"), authority));
        }
        catch (Exception error) when (error is IOException or CryptographicException or UnauthorizedAccessException)
        {
            throw new FormatException($"The servers' certificate cannot be read from {authorityFile}. Copy their \"authority.crt\" here and name it with --trust.");
        }
    }
}
