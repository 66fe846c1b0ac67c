import { useService } from '@core/services/use-service';
import { useQueryAll } from '@data/loading/use-query-all';
import { Store } from '@data/store/store';
import { getMilesFromJobSiteAt } from '@features/driver-movement/tracks/track';
import { formatKey } from '@lib/labels/key-labels';
import { observer } from 'mobx-react-lite';
import type { LayerProps } from './track-layer';

/** Marks the arrivals and departures of one ticket on the track. */
export const SiteEventsLayer = observer(function SiteEventsLayer(props: LayerProps & { ticketId: string }) {
  const { chart, frame, ticketId } = props;
  const store = useService(Store);

  const loading = useQueryAll('site-event', {
    filter: { 'material-transaction': ticketId },
    include: 'material-transaction',
  });
  if (!loading.value) return null;

  // Reads the events from the store, so that an event which the page has just recorded shows too.
  const events = store
    .peekAll('site-event')
    .filter(
      ({ id, materialTransactionId }) =>
        materialTransactionId === ticketId && id !== chart.props.selectedSiteEventId,
    );

  return events.map(({ clientId, eventAt, eventType }) => {
    if (!eventAt) return null;

    const y = frame.yScale(getMilesFromJobSiteAt(chart.track, eventAt) ?? 0);

    return (
      <path
        key={clientId}
        d="M0 -7L-5 -16H5Z"
        transform={`translate(${frame.xScale(eventAt)} ${y})`}
        className="fill-ink"
      >
        <title>{`${formatKey(eventType)}, ${frame.formatTime(eventAt)}`}</title>
      </path>
    );
  });
});
