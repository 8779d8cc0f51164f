using Microsoft.Xna.Framework;
using Xunit;
using Zorvishek.Engine.Device;
using Zorvishek.School.Shell;

namespace Zorvishek.School.Tests.Shell;

public class TypeOfDeviceTests
{
    [Theory]
    [InlineData(1920, 1200, 224, DeviceKind.Tablet)] // 10.1 inches
    [InlineData(1080, 2400, 381, DeviceKind.Phone)] // 6.9 inches, yet long
    [InlineData(2560, 1440, 420, DeviceKind.Phone)] // 7 inches, 16:9 is too long
    [InlineData(1280, 800, 240, DeviceKind.Phone)] // 6.3 inches
    public void ATabletIsLargeAndNotLong(int width, int height, float dots, DeviceKind kind)
    {
        var device = Stub.Of<IDevice>(("ScreenSize", new Point(width, height)), ("DotsPerInch", dots));
        Assert.Equal(kind, device.GetDeviceType());
    }
}
