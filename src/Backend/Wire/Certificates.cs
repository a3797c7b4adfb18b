using System.Net;
using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;

namespace Vortan.Backend.Wire;

/// <summary>The certificate authority of this installation and the one certificate that it signed.</summary>
/// <remarks>The authority's own key is thrown away after signing, so it can't be stolen to pose as other servers.</remarks>
static class Certificates
{
    const int Years = 10;

    public static (X509Certificate2 Authority, X509Certificate2 Server) Open(string folder, string host)
    {
        var (authority, server) = (Path.Combine(folder, "authority.crt"), Path.Combine(folder, "server.p12"));
        if (Read(authority, server, host) is { } known)
            return known;
        // A clock that is behind must not make them useless later, or those useless that others have copied.
        Make(authority, server, host, DateTimeOffset.UnixEpoch);
        return Read(authority, server, host)!.Value;
    }

    /// <summary>Null when they are missing, damaged, or of no use for long.</summary>
    static (X509Certificate2 Authority, X509Certificate2 Server)? Read(string authorityPath, string serverPath, string host)
    {
        if (!File.Exists(authorityPath) || !File.Exists(serverPath))
            return null;
        try
        {
            var authority = X509CertificateLoader.LoadCertificateFromFile(authorityPath);
            if (authority.NotAfter <= DateTime.Now.AddDays(30) || authority.Subject != NameOf(host))
                return null;
            var server = X509CertificateLoader.LoadPkcs12FromFile(serverPath, null);
            // Two that do not belong together would keep every player out for ever.
            if (IsSignedBy(authority, server))
                return (authority, server);
        }
        catch (CryptographicException)
        { /* They are made anew. */
        }
        return null;
    }

    static bool IsSignedBy(X509Certificate2 authority, X509Certificate2 server)
    {
        using var chain = new X509Chain();
        chain.ChainPolicy.TrustMode = X509ChainTrustMode.CustomRootTrust;
        chain.ChainPolicy.CustomTrustStore.Add(authority);
        chain.ChainPolicy.RevocationMode = X509RevocationMode.NoCheck;
        // Judged without the date: a start with a wrong clock must not replace the authority that clients have copied.
        chain.ChainPolicy.VerificationFlags = X509VerificationFlags.IgnoreNotTimeValid;
        return chain.Build(server);
    }

    static string NameOf(string host) => $"CN=Orivane servers at {host}";

    internal static void Make(string authorityPath, string serverPath, string host, DateTimeOffset from)
    {
        var to = DateTimeOffset.UtcNow.AddYears(Years);
        using var authorityKey = ECDsa.Create(ECCurve.NamedCurves.nistP256);
        using var authority = Request(NameOf(host), authorityKey, true).CreateSelfSigned(from, to);

        using var key = ECDsa.Create(ECCurve.NamedCurves.nistP256);
        var request = Request($"CN={host}", key, false);
        var names = new SubjectAlternativeNameBuilder();
        names.AddDnsName(host);
        names.AddIpAddress(IPAddress.Loopback);
        request.CertificateExtensions.Add(names.Build());
        using var server = request.Create(authority, from, to, RandomNumberGenerator.GetBytes(16)).CopyWithPrivateKey(key);

        // The server's file last: an interrupted start creates both again.
        File.Delete(serverPath);
        File.WriteAllText(authorityPath, authority.ExportCertificatePem());
        using var file = new FileStream(serverPath, Private());
        file.Write(server.Export(X509ContentType.Pkcs12));
    }

    static CertificateRequest Request(string name, ECDsa key, bool isAuthority)
    {
        var request = new CertificateRequest(name, key, HashAlgorithmName.SHA256);
        request.CertificateExtensions.Add(new X509BasicConstraintsExtension(isAuthority, false, 0, true));
        return request;
    }

    static FileStreamOptions Private()
    {
        var options = new FileStreamOptions { Mode = FileMode.CreateNew, Access = FileAccess.Write };
        if (!OperatingSystem.IsWindows())
            options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        return options;
    }
}
