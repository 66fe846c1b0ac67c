import { useApp } from '@core/services/use-service';
import { mapLoadable } from '@core/tasks/loadable';
import { useComputedTask } from '@core/views/use-computed-task';
import { useRefreshWhileShown, WHEN_USER_RETURNS } from '@data/polling/use-refresh-while-shown';
import type { Day } from '@lib/dates/day';
import { formatDay } from '@lib/dates/format-in-zone';
import { groupToMap } from '@lib/lists/group-by';
import { without } from '@lib/lists/membership';
import { sortBy } from '@lib/lists/sort-by';
import { uniq } from '@lib/lists/uniq';
import { formatNumber } from '@lib/numbers/format-number';
import { sumBy } from '@lib/numbers/statistics';
import { capitalize } from '@lib/text/casing';
import { joinPresent } from '@lib/text/join';
import { Card, CardBody } from '@ui/cards/card';
import { CardCell, CardCells } from '@ui/cards/card-cells';
import { Switch } from '@ui/inputs/switch';
import { Select } from '@ui/selects/select';
import { LoadedItems } from '@ui/states/loaded-items';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { type ForecastScope, loadForecastPlans } from './load-forecast-plans';
import {
  type ForecastView,
  isInWindow,
  type MaterialQuantity,
  visibleMaterialQuantities,
} from './material-quantities';
import { leavesOf, materialQuantitiesTree } from './material-tree';
import { MaterialTreeTable } from './material-tree-table';
import { lookupsOf } from './raw-materials';
import { RawMaterialsTable, TONS } from './raw-materials-table';
import { WindowMaterials } from './window-materials';

/** Shows the tons that plans will take from material sites or deliver there, by site, material, day and window. */
export const MaterialDemandForecast = observer(function MaterialDemandForecast(
  props: ForecastScope & ForecastView,
) {
  const { dates, windows, directions, ...scope } = props;
  const app = useApp();
  const plans = useComputedTask(scope, (key) => loadForecastPlans(app, key));
  useRefreshWhileShown(plans, { every: WHEN_USER_RETURNS });

  return (
    <LoadedItems
      from={mapLoadable(plans.current, (ofScope) => visibleMaterialQuantities(ofScope, props))}
      empty={{
        icon: 'analytics',
        title: 'No material is planned',
        description:
          'Plans count here once they have tons of a material. Try other days, or loosen a filter.',
      }}
    >
      {(quantities) => (
        // With the key, other filters get a new `Forecast`. Otherwise the raw materials of the former ones would show until theirs are
        // loaded.
        <Forecast key={JSON.stringify(props)} {...{ quantities, dates, windows, directions }} />
      )}
    </LoadedItems>
  );
});

interface Props extends ForecastView {
  quantities: readonly MaterialQuantity[];
}

const tonsOf = (quantities: readonly MaterialQuantity[]) => formatNumber(sumBy(quantities, 'tons'), TONS);

const Forecast = observer(function Forecast(props: Props) {
  const { quantities, dates, windows, directions } = props;
  const [showsJobs, setShowsJobs] = useState(false);

  const sections = sortBy(
    [...groupToMap(quantities, ({ site, direction }) => `${site?.id ?? ''} ${direction}`)],
    ([, [{ site, direction }]]) =>
      joinPresent([site?.materialSupplier?.name, site?.name, direction === 'outbound' ? 'a' : 'b'], ' '),
  );

  return (
    <div className="grid grid-cols-1 gap-4">
      <Card>
        <CardCells>
          {directions.map((direction) => (
            <CardCell key={direction} label={`${capitalize(direction)} tons`}>
              {tonsOf(quantities.filter((quantity) => quantity.direction === direction))}
            </CardCell>
          ))}
          <CardCell label="Plans">{uniq(quantities.map(({ plan }) => plan.id)).length}</CardCell>
        </CardCells>
      </Card>

      <RawMaterialsCard {...props} />
      <Switch label="Show jobs" value={showsJobs} onChange={setShowsJobs} />

      {sections.map(([key, group]) => {
        const [{ site, direction }] = group;
        const title = `${site?.name ?? 'No material site'}: ${capitalize(direction)}`;
        // Beside the day and the night, the full day only repeats their materials, unless a plan has no start time yet.
        const isFullRepeated = windows.length > 1 && group.every(({ plan }) => plan.window);

        return (
          <Card
            key={key}
            title={title}
            subtitle={joinPresent([site?.materialSupplier?.name, `${tonsOf(group)} tons`], ' · ')}
          >
            <MaterialTreeTable label={title} quantities={group} {...{ dates, showsJobs }} />

            <CardBody className="grid grid-cols-1 gap-x-10 gap-y-4 empty:hidden lg:grid-cols-2">
              {(isFullRepeated ? without(windows, 'full') : windows).map((window) => (
                <WindowMaterials
                  key={window}
                  {...{ window, dates }}
                  quantities={group.filter(({ plan }) => isInWindow(plan, window))}
                />
              ))}
            </CardBody>
          </Card>
        );
      })}
    </div>
  );
});

const ALL_DAYS = 'all';

const RawMaterialsCard = observer(function RawMaterialsCard({ quantities, dates }: Props) {
  const [selectedDate, setSelectedDate] = useState<string | null>(null);

  return (
    <Card
      title="Raw Materials"
      subtitle="What the planned mixes are made of"
      actions={
        <Select<string>
          label="Raw materials for"
          isLabelHidden
          isClearable
          blankLabel="Choose a day"
          className="w-44"
          options={[
            { value: ALL_DAYS, label: 'All days' },
            ...dates.map((day) => ({ value: day, label: formatDay(day, 'ddd, MMM D') })),
          ]}
          value={selectedDate}
          onChange={setSelectedDate}
        />
      }
    >
      {selectedDate && (
        <CardBody>
          <RawMaterialsOfDays
            // With the key, each day gets a new lookup. Otherwise the tons of the former day would show until it is done.
            key={selectedDate}
            quantities={quantities}
            dates={selectedDate === ALL_DAYS ? dates : [selectedDate]}
          />
        </CardBody>
      )}
    </Card>
  );
});

const RawMaterialsOfDays = observer(function RawMaterialsOfDays({
  quantities,
  dates,
}: {
  quantities: readonly MaterialQuantity[];
  dates: readonly Day[];
}) {
  const leaves = new Set(leavesOf(materialQuantitiesTree(quantities)).flatMap((leaf) => leaf.ownQuantities));
  // A type with finer types beneath it is usually a mere heading. But it can be a mix itself.
  const mixes = quantities.filter(
    (quantity) =>
      dates.includes(quantity.plan.startOn ?? '') &&
      (leaves.has(quantity) || quantity.materialType.hasMixDesigns),
  );

  if (mixes.length === 0) return <p className="text-ink-muted">No material is planned on this day.</p>;

  return <RawMaterialsTable label="Raw materials" lookups={lookupsOf(mixes, dates)} />;
});
