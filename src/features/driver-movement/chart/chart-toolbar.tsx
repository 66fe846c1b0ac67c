import { Btn } from '@ui/buttons/btn';
import { BtnToggle } from '@ui/buttons/btn-toggle';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';
import type { ChartParts } from './chart-drawing';

function hintFor({ chart, tickets }: ChartParts): string {
  if (chart.isAddingLocationMode) return 'Click the time at which the truck was at the new location.';
  if (tickets.selectedMaterialTypeSitePair) return 'Click the time at which the truck was loaded.';
  if (tickets.isOneClickTicketMode) return 'Choose the material first.';

  const canMove = !chart.props.isReadOnly && tickets.tickets.length > 0;
  return `Drag across the chart to mark a range${canMove ? ', or drag a ticket to change its time' : ''}.`;
}

/** Shows what a click on the chart does now, with buttons to change that. */
export const ChartToolbar = observer(function ChartToolbar(parts: ChartParts) {
  const { chart, tickets } = parts;
  const { eligibleSites, pairsOfSelectedSite: pairs, isOneClickTicketMode } = tickets;

  return (
    <div className="flex flex-wrap items-center gap-2 print:hidden">
      <p className="grow basis-64 text-xs text-ink-muted">{hintFor(parts)}</p>

      {isOneClickTicketMode && eligibleSites.length > 1 && (
        <Select
          label="Material site"
          isLabelHidden
          size="sm"
          options={eligibleSites.map(({ id, name }) => ({ value: id, label: name ?? '' }))}
          value={tickets.selectedSiteId}
          onChange={(id) => (tickets.selectedSiteId = id)}
        />
      )}
      {pairs.length > 1 && (
        <Select
          label="Material"
          isLabelHidden
          size="sm"
          blankLabel="Choose a material"
          options={pairs.map(({ materialType }) => ({
            value: materialType.id,
            label: materialType.name ?? '',
          }))}
          value={tickets.selectedMaterialTypeId}
          onChange={(id) => (tickets.selectedMaterialTypeId = id)}
        />
      )}
      {tickets.canMakeTickets && (
        <BtnToggle
          size="sm"
          icon="material-transaction"
          isActive={isOneClickTicketMode}
          onClick={() => {
            chart.stopAddingLocation();
            tickets.setOneClickMode(!isOneClickTicketMode);
          }}
        >
          Add Tickets
        </BtnToggle>
      )}
      {!chart.props.isReadOnly && chart.shiftMovement && (
        <BtnToggle
          size="sm"
          icon="map-marker"
          isActive={chart.isAddingLocationMode}
          onClick={() => {
            tickets.setOneClickMode(false);
            chart.isAddingLocationMode = !chart.isAddingLocationMode;
          }}
        >
          Add Location
        </BtnToggle>
      )}
      {chart.zoomedRange && (
        <Btn size="sm" onClick={() => (chart.zoomedRange = null)}>
          Zoom Out
        </Btn>
      )}
    </div>
  );
});
