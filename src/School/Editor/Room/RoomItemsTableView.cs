using System.Globalization;

namespace Zorvishek.School.Editor;

/// <summary>What the things of the children's rooms are called and cost. Each edit is sent at once.</summary>
public sealed class RoomItemsTableView : EditorPage
{
    private readonly PageServices _services;
    private readonly RoomItemsPriceTableEditor _prices;
    private readonly TableView _view;
    private readonly Table<RoomItemPrice> _table;

    public RoomItemsTableView(PageServices services, RoomItemsPriceTableEditor prices)
        : base(services.Life, "RoomItemsTable")
    {
        (_services, _prices) = (services, prices);
        _table = new(
            item => item.Image,
            item => new InputFieldData(item.Name, name => Change(item, name.Trim(), item.Price)),
            item => new InputFieldData($"{item.Price}", price => Change(item, item.Name, Parse(price) ?? item.Price)),
            item => item.BoughtCount,
            item => item.Name,
            item => item.Price
        );
        _view = Find<TableView>("_items");
        _view.UseFilters(
            Find<FilterFieldView>("NameFilterField"),
            Find<FilterFieldView>("PriceFilterField"),
            Find<FilterFieldView>("BoughtFilterField")
        );
    }

    public override void Open() =>
        _services.Header.SetNewCurrent(
            "Элементы комнаты",
            root =>
            {
                root.OpenAction = () => SetActive(true);
                root.CloseAction = Cancel;
                root.RequestAction = MayLeave;
                _view.BeginAnew();
                Restart();
            }
        );

    private void Restart()
    {
        _view.Clear(); // what would be typed into the old list is not in the new one
        SetActive(true);
        Run(ended => _services.SaveError.Watch("Цены не загружены:", Load(ended)));
    }

    private async Task Load(CancellationToken ended)
    {
        var items = await _view.Await(_prices.LoadItems(ended));
        _table.Clear();
        foreach (var item in items)
            _table.AddRow(item);
        _view.SetTable(_table);
    }

    private void Change(RoomItemPrice item, string name, int price)
    {
        _prices.ChangeItem(
            item,
            name,
            price,
            refused: failure =>
            {
                _services.SaveError.Show($"Сервер не сохранил \"{name}\" по цене {price}:", failure);
                _view.UpdateRow(_table.FindRow(item));
            }
        );
        _view.UpdateRow(_table.FindRow(item)); // it may hold something else than was typed
    }

    /// <summary>What was typed last is stored first, and a refusal is read here.</summary>
    private async Task<bool> MayLeave()
    {
        if (Content.Desktop is { } desktop)
            desktop.FocusedKeyboardWidget = null;
        var settled = _prices.Settle();
        return !await _services.Wait.Ends(settled) || await settled;
    }

    /// <summary>None for what is no price.</summary>
    private static int? Parse(string price) =>
        int.TryParse(price.Trim(), NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out var tickets)
            ? tickets
            : null;
}
