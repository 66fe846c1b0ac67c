import { useFormatInPlace } from '@platform/time/use-format-date-time';
import { ChartTimeAxis, ValueAxis } from '@ui/charts/axes';
import type { Plot } from '@ui/charts/chart';
import { timeScale } from '@ui/charts/scales';
import { scaleLinear } from 'd3-scale';
import { observer } from 'mobx-react-lite';
import { useId, useState } from 'react';
import type { TimeRange } from '../tracks/track';
import type { ChartTickets } from './editing/chart-tickets';
import type { ChartTrips } from './editing/chart-trips';
import { type Frame, pointWithin, ROW_HEIGHT } from './frame';
import { RowLabel } from './layers/bar';
import { CursorLayer, MarkedRangeLayer, ReadOutLayer } from './layers/cursor-layer';
import { IncidentsLayer } from './layers/incidents-layer';
import { SiteEventsLayer } from './layers/site-events-layer';
import { TicketsLayer } from './layers/tickets-layer';
import { TimeCardsLayer } from './layers/time-cards-layer';
import { StretchesLayer, TrackLayer } from './layers/track-layer';
import { TripsLayer } from './layers/trips-layer';
import type { MovementChartState } from './movement-chart-state';

const TIME_PATTERN = 'h:mm A';

const ROOM_BELOW_TRACK = 8;
const ROOM_FOR_SITE_NAME = 22;

export interface ChartParts {
  chart: MovementChartState;
  tickets: ChartTickets;
  trips: ChartTrips;
}

/** Returns the names of the rows below the track. */
export function rowsOf({ props }: MovementChartState): string[] {
  return ['Min', ...(props.showsTrips ? ['Trips'] : []), ...(props.timeCards?.length ? ['Card'] : [])];
}

export const ChartDrawing = observer(function ChartDrawing(
  props: ChartParts & { plot: Plot; range: TimeRange },
) {
  const formatInPlace = useFormatInPlace();
  const { chart, tickets, trips, plot, range } = props;
  const { timeZoneId } = chart;
  const [origin, setOrigin] = useState<SVGElement | null>(null);
  const clipId = useId();

  const rows = rowsOf(chart);
  const trackHeight = plot.height - rows.length * ROW_HEIGHT - ROOM_BELOW_TRACK;

  const frame: Frame = {
    plot,
    xScale: timeScale(plot, [range.startAt, range.endAt]),
    yScale: scaleLinear([0, chart.topMiles], [trackHeight, ROOM_FOR_SITE_NAME]).clamp(true),
    rowAt: (index) => trackHeight + ROOM_BELOW_TRACK + (index + 0.5) * ROW_HEIGHT,
    formatTime: (at) => formatInPlace(at, TIME_PATTERN, timeZoneId),
    pointOf: (event) => pointWithin(origin, event),
  };
  const layer = { chart, frame };
  const deselectTrip = () => trips.selectedTrip && trips.onTripClick(null);

  const select: MovementChartState['select'] = (...selection) => {
    deselectTrip();
    chart.select(...selection);
  };

  function click(at: Date) {
    const pair = tickets.selectedMaterialTypeSitePair;

    if (chart.isAddingLocationMode) chart.selectedValueForLocationCreation = chart.sampleNearest(at) ?? null;
    else if (pair) tickets.createMaterialTransactionTask.start(pair, at);
    else chart.props.onClick?.(at);
  }

  return (
    <>
      <clipPath id={clipId}>
        <rect y={-20} width={plot.width} height={plot.height + 20} />
      </clipPath>
      <rect ref={setOrigin} {...plot} fill="none" />

      <ValueAxis plot={plot} scale={frame.yScale} label="Miles from the job site" />
      <ChartTimeAxis {...{ plot, timeZoneId }} xScale={frame.xScale} pattern={TIME_PATTERN} tickSize={8} />
      {rows.map((name, index) => (
        <RowLabel key={name} y={frame.rowAt(index)}>
          {name}
        </RowLabel>
      ))}
      <CursorLayer {...layer} onClick={click} onMarkStart={deselectTrip} />

      <g clipPath={chart.zoomedRange ? `url("#${clipId}")` : undefined}>
        <IncidentsLayer {...layer} onSelect={select} />
        <MarkedRangeLayer {...layer} trips={trips} />
        <TrackLayer {...layer} />
        <StretchesLayer {...layer} onSelect={select} />
        {rows.includes('Trips') && <TripsLayer {...layer} trips={trips} y={frame.rowAt(1)} />}
        <TimeCardsLayer {...layer} y={frame.rowAt(rows.length - 1)} />
        {tickets.selectedTicket && <SiteEventsLayer {...layer} ticketId={tickets.selectedTicket.id} />}
        <TicketsLayer {...layer} tickets={tickets} />
      </g>

      <ReadOutLayer {...layer} />
    </>
  );
});
