/*
 * Sorts a device into tablet or phone by its diagonal in inches and the ratio of its sides, both
 * worked out anew from the screen at each call.
 */
using Zorvishek.Engine.Device;
using Zorvishek.School.Core;

namespace Zorvishek.School.Shell;

public enum DeviceKind
{
    Tablet,
    Phone,
}

public static class TypeOfDevice
{
    extension(IDevice device)
    {
        public float DeviceDiagonalSizeInInches => device.ScreenSize.ToVector2().Length() / device.DotsPerInch;

        public float AspectRatio =>
            Math.Max(device.ScreenSize.X, device.ScreenSize.Y)
            / (float)Math.Min(device.ScreenSize.X, device.ScreenSize.Y);

        /// <summary>By the screen as it is now. A long screen is a phone's, however large.</summary>
        public DeviceKind GetDeviceType()
        {
            var (inches, ratio) = (device.DeviceDiagonalSizeInInches, device.AspectRatio);
            // 2048 by 1536 at 264 dots an inch has a 9.7 inch diagonal and ratio 1.33: a tablet.
            // At 2400 by 1080 the ratio 2.22 makes it a phone.
            var isTablet = inches > 6.5f && ratio < 1.7f;
            Logger.Log(
                FormattableString.Invariant(
                    $"[DeviceType] IsTablet = {isTablet} / DeviceDiagonalSizeInInches == {inches} / Aspect ratio == {ratio}"
                )
            );
            return isTablet ? DeviceKind.Tablet : DeviceKind.Phone;
        }
    }
}
