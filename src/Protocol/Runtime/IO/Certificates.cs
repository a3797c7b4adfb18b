using System.Security.Cryptography.X509Certificates;

namespace Glyphset.Runtime.IO;

/// <summary>The authorities that a client trusts. Filled before the first connection.</summary>
public sealed class CertStore
{
    public X509Certificate2Collection Certificates { get; } = [];

    public void Add(X509Certificate2 certificate)
    {
        if (!Certificates.Contains(certificate))
            Certificates.Add(certificate);
    }
}

public interface CertificateValidator
{
    /// <summary>Judges the certificates that a server sent, its own first.</summary>
    bool Validate(X509Certificate2Collection certificates);
}

/// <summary>Accepts a server whose certificates lead to a trusted authority, and that has the right name if one is given.</summary>
public sealed class ChainCertificateValidator(CertStore trusted, string? hostName) : CertificateValidator
{
    public bool Validate(X509Certificate2Collection certificates)
    {
        if (certificates.Count == 0)
            return false;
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
