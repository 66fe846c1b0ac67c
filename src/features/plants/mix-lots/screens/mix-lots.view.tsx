import { isSameValue } from '@core/reactive/is-same-value';
import { routeView } from '@core/router/route-view';
import { useRoute } from '@core/router/use-route';
import { useViewState } from '@core/views/use-view-state';
import { MaterialSiteRoute } from '@features/materials/sites/material-site.route';
import { dayOf } from '@lib/dates/day';
import { isWholeDayRange } from '@lib/dates/time-ranges';
import { splitCommaList } from '@lib/lists/membership';
import { humanize } from '@lib/text/casing';
import { useFormatDateTime } from '@platform/time/use-format-date-time';
import { READING_INTERVALS } from '@records/plant-readings/material-site-reading-summary';
import type { MaterialSite } from '@records/sites/material-site';
import { zoneOf } from '@records/zones/zone-of';
import { BtnGrp } from '@ui/buttons/btn-grp';
import { DateStepper } from '@ui/dates/date-stepper';
import { LoadingRows } from '@ui/loading/loading-rows';
import { useNow } from '@ui/motion/use-now';
import { PageLayout } from '@ui/page/page-layout';
import { keyOptions } from '@ui/selects/option';
import { Select } from '@ui/selects/select';
import { FailedPart } from '@ui/states/failed-part';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';
import { MixDayView } from '../mix-day-view';
import { MixLotMonitor } from '../mix-lot-monitor';
import { MixLotsRoute } from './mix-lots.route';

export const MixLotsView = routeView(MixLotsRoute, ({ screen, route }) => {
  const { modelTask } = useRoute(MaterialSiteRoute);
  const timeZoneId = zoneOf(modelTask.value ?? route);
  const period = screen.periodIn(timeZoneId, useNow());
  const day = dayOf(period.startAt, timeZoneId);
  const isWholeDay =
    dayOf(period.endAt, timeZoneId) === day && isWholeDayRange(period.startAt, period.endAt, day, timeZoneId);
  const formatDateTime = useFormatDateTime();
  const textOf = (time: Date) => formatDateTime(time, 'lll', { timeZone: timeZoneId });

  return (
    <PageLayout
      title="MixLot Monitoring"
      subtitle={!isWholeDay && `${textOf(period.startAt)} to ${textOf(period.endAt)}`}
      icon="monitor"
      width="full"
      toolbar={
        <>
          <DateStepper
            value={day}
            timeZoneId={timeZoneId}
            onChange={(chosen) => screen.showDay(chosen, timeZoneId)}
          />
          <Select
            label="Interval"
            isLabelHidden
            className="w-44"
            options={keyOptions(READING_INTERVALS)}
            value={screen.readingInterval}
            onChange={(interval: string) => (screen.interval = interval)}
          />
        </>
      }
    >
      <Loaded from={modelTask}>
        {(site) => <MixLots key={`${site.id}-${day}`} {...{ site, period, screen }} />}
      </Loaded>
    </PageLayout>
  );
});

interface Props {
  site: MaterialSite;
  period: { startAt: Date; endAt: Date };
  screen: MixLotsRoute['screen'];
}

const MixLots = observer(function MixLots({ site, period, screen }: Props) {
  const measureIds = splitCommaList(screen.materialSiteMeasures);
  const typeIds = splitCommaList(screen.materialSiteReadingMaterialTypes);
  const monitor = useViewState(MixLotMonitor, {
    site,
    ...period,
    interval: screen.readingInterval,
    measureIds,
    readingMaterialTypeIds: typeIds,
  });

  return (
    <Loaded from={monitor.load} empty={{ icon: 'monitor', title: 'This plant reports no readings' }}>
      {(loaded) => (
        <>
          <div className="flex flex-wrap gap-2">
            <BtnGrp
              aria-label="Measures"
              multipleChoice
              options={loaded.measures.map(({ id, name, slug }) => ({
                value: id,
                label: <BtnText>{name ?? humanize(slug ?? '')}</BtnText>,
              }))}
              selected={loaded.measures
                .filter(({ id, slug }) => measureIds.includes(id) || slug === 'mixing_tons_per_hour')
                .map(({ id }) => id)}
              onSelect={(ids) => (screen.materialSiteMeasures = ids.join(','))}
            />
            {(loaded.mixes.length > 1 || typeIds.length > 0) && (
              <BtnGrp
                aria-label="Mixes"
                multipleChoice
                options={loaded.mixes.map((type) => ({
                  value: type.id,
                  label: (
                    <BtnText>{type.materialType?.displayName ?? type.externalId ?? 'Unknown mix'}</BtnText>
                  ),
                }))}
                selected={typeIds}
                onSelect={(ids) => (screen.materialSiteReadingMaterialTypes = ids.join(','))}
              />
            )}
          </div>
          {/* Until the new figures arrive, the loaded ones belong to the mixes that were selected before. */}
          {isSameValue(loaded.mixIds, typeIds) ? (
            <>
              <FailedPart heading="The sold mix could not be loaded" from={monitor.sold} />
              <MixDayView day={loaded} soldMix={monitor.sold.current} timeZoneId={monitor.timeZoneId} />
            </>
          ) : (
            monitor.load.isComputing && <LoadingRows />
          )}
        </>
      )}
    </Loaded>
  );
});

function BtnText({ children }: { children: string }) {
  return <span className="max-w-56 truncate">{children}</span>;
}
