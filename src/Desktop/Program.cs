using Autofac;
using Zorvishek.Engine;
using Zorvishek.School;

string? scene = null;
var device = DeviceProfile.Tablet;
var data = Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData), "zorvishek");
for (var i = 0; i < args.Length; i++)
{
    switch (args[i])
    {
        case "--scene" when i + 1 < args.Length:
            scene = args[++i];
            break;
        case "--data" when i + 1 < args.Length:
            data = args[++i];
            break;
        case "--phone":
            device = DeviceProfile.Phone;
            break;
        default:
            Console.Error.WriteLine("Usage: [--scene NAME] [--data DIR] [--phone]");
            return 2;
    }
}

using var window = new ProgramWindow(new WindowOptions { Size = device.Screen });
window.Run(
    services => services.RegisterModule(new SchoolInstaller(new DataFolder(data), device)),
    run => run.Scenes.Load(scene ?? SchoolInstaller.FirstScene)
);
return 0;
