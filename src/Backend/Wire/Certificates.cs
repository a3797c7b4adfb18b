using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;
using Vortan.Data.Files;

namespace Vortan.Backend.Wire;

/// <summary>The one certificate of this installation. Players know it by its mark, so it names no host and never has to be renewed.</summary>
internal static class Certificates
{
    public static X509Certificate2 Open(string folder)
    {
        var path = Path.Combine(folder, "server.p12");
        try
        {
            if (File.Exists(path))
                return X509CertificateLoader.LoadPkcs12FromFile(path, null);
        }
        catch (CryptographicException error)
        {
            // Windows also writes the key into the user's profile. The file is good if only that fails, on a full disk for example.
            if (IsWhole(path))
                throw new IOException($"The key of {path} can't be used: {error.Message}", error);
            FileCodec.SetAside(path, error);
        }
        using var key = ECDsa.Create(ECCurve.NamedCurves.nistP256);
        var request = new CertificateRequest("CN=Orivane", key, HashAlgorithmName.SHA256);
        using var made = request.CreateSelfSigned(DateTimeOffset.UnixEpoch, DateTimeOffset.MaxValue);
        FileCodec.WriteWhole(path, made.Export(X509ContentType.Pkcs12));
        if (!OperatingSystem.IsWindows())
            File.SetUnixFileMode(path, UnixFileMode.UserRead | UnixFileMode.UserWrite);
        return X509CertificateLoader.LoadPkcs12FromFile(path, null);
    }

    private static bool IsWhole(string path)
    {
        try
        {
            using var _ = X509CertificateLoader.LoadPkcs12FromFile(path, null, X509KeyStorageFlags.EphemeralKeySet);
            return true;
        }
        catch (CryptographicException)
        {
            return false;
        }
    }
}
