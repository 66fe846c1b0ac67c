import { incidentLabelLines, incidentRanges } from '@features/hauling/charts/chart-incident';
import { paletteColor } from '@lib/colors/palette';
import { Band } from '@ui/charts/marks';
import { observer } from 'mobx-react-lite';
import { spanOf } from '../frame';
import { asButton } from './bar';
import { TRACK_COLORS, type SelectableLayerProps } from './track-layer';

/**
 * Shades the time of each incident. A tab at the top names the incident, and a click on it selects the incident. The shade ignores
 * clicks, so that they reach the track.
 */
export const IncidentsLayer = observer(function IncidentsLayer({
  chart,
  frame,
  onSelect,
}: SelectableLayerProps) {
  return incidentRanges(chart.incidents).map(({ incident, start, end }) => {
    const range = { startAt: start, endAt: end };
    const span = spanOf(frame, range);
    const label = incidentLabelLines(incident, chart.timeZoneId).join(', ');

    return (
      <g key={incident.id}>
        <Band plot={frame.plot} {...span} color={TRACK_COLORS.incident} className="pointer-events-none" />
        <g {...asButton(label, () => onSelect(range, { incident }))}>
          <title>{label}</title>
          <rect {...span} height={8} fill={paletteColor(TRACK_COLORS.incident)} />
        </g>
      </g>
    );
  });
});
