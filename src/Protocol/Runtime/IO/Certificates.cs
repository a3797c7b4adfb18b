using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;

namespace Glyphset.Runtime.IO;

/// <summary>The servers that a client trusts, by their mark or by authorities. Filled before the first connection.</summary>
public sealed class CertStore
{
    /// <summary>Half of the SHA-256: short enough to pass on, and still nobody can make another certificate with the same mark.</summary>
    public const int MarkDigits = 32;

    /// <summary>That of the only server to trust. Null leaves the decision to the authorities.</summary>
    public string? Mark { get; init; }

    /// <summary>Whether the last server had another mark.</summary>
    public bool IsRefused { get; internal set; }

    public X509Certificate2Collection Certificates { get; } = [];

    public void Add(X509Certificate2 certificate)
    {
        if (!Certificates.Contains(certificate))
            Certificates.Add(certificate);
    }

    public static string MarkOf(X509Certificate2 certificate) => certificate.GetCertHashString(HashAlgorithmName.SHA256)[..MarkDigits];
}

public interface CertificateValidator
{
    /// <summary>Judges the certificates that a server sent, its own first.</summary>
    bool Validate(X509Certificate2Collection certificates);
}

/// <summary>
/// Accepts a server with the trusted mark, whatever its name. Without a mark its certificates have to lead to a trusted authority, and to be
/// for the right host if one is given.
/// </summary>
public sealed class ChainCertificateValidator(CertStore trusted, string? hostName) : CertificateValidator
{
    public bool Validate(X509Certificate2Collection certificates)
    {
        if (certificates.Count == 0)
            return false;
        if (trusted.Mark is { } mark)
        {
            var found = CertStore.MarkOf(certificates[0]);
            trusted.IsRefused = found != mark;
            if (trusted.IsRefused)
                Logger.Error($"This is another server than the trusted one: its mark is {found} instead of {mark}");
            return !trusted.IsRefused;
        }
        using var chain = new X509Chain();
        chain.ChainPolicy.TrustMode = X509ChainTrustMode.CustomRootTrust;
        chain.ChainPolicy.CustomTrustStore.AddRange(trusted.Certificates);
        chain.ChainPolicy.ExtraStore.AddRange(certificates);
        chain.ChainPolicy.RevocationMode = X509RevocationMode.NoCheck;
        chain.ChainPolicy.DisableCertificateDownloads = true;
        if (!chain.Build(certificates[0]))
        {
            Logger.Error($"Server certificate refused: {string.Join(", ", chain.ChainStatus.Select(status => status.Status))}");
            return false;
        }
        if (hostName == null || certificates[0].MatchesHostname(hostName))
            return true;
        Logger.Error($"Server certificate is not for {hostName}");
        return false;
    }
}
