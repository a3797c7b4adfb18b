// Records need this type, which the old target framework of compiler extensions lacks.
namespace System.Runtime.CompilerServices;

internal static class IsExternalInit;
