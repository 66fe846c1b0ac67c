import type { RecordOf } from '@core/store/record-types';
import { useViewState } from '@core/views/use-view-state';
import { Btn } from '@ui/buttons/btn';
import { CardBody } from '@ui/cards/card';
import { CardViewSwitch } from '@ui/cards/card-view-switch';
import { ServerErrors } from '@ui/errors/server-errors';
import { Switch } from '@ui/inputs/switch';
import { LoadedItems } from '@ui/states/loaded-items';
import { observer } from 'mobx-react-lite';
import { ItemActuals } from './item-actuals';
import { PlanFinancialsState } from './plan-financials-state';
import { ProfitEstimates } from './profit-estimates';

const VIEWS = [
  { value: 'estimates', label: 'Planned' },
  { value: 'actuals', label: 'Actual' },
];

interface PlanFinancialsProps {
  plan: RecordOf<'job-production-plan'>;
  view: string;
  onSelectView: (view: string) => void;
}

/** Compares a day's revenue and costs with the estimates. */
export const PlanFinancials = observer(function PlanFinancials({
  plan,
  view,
  onSelectView,
}: PlanFinancialsProps) {
  const state = useViewState(PlanFinancialsState, { plan });

  return (
    <LoadedItems
      from={state.items}
      empty={{ title: 'The plan has none of a project’s revenue items', isCompact: true }}
    >
      {(items) => (
        <>
          <CardViewSwitch
            aria-label="Financials shown"
            options={VIEWS}
            selected={view}
            onSelect={onSelectView}
          >
            {state.forecastEstimateSet && (
              <Switch
                label="By the forecast, not the bid"
                value={state.isUsingForecast}
                onChange={(isOn) => (state.isUsingForecast = isOn)}
              />
            )}
          </CardViewSwitch>

          {view === 'actuals' ? (
            <>
              {items.map((item) => (
                <ItemActuals
                  key={`${item.id} ${state.rebuilds}`}
                  item={item}
                  revenues={state.revenueActualsOf(item)}
                  costs={state.costActualsOf(item)}
                  quantityFromAllActuals={state.quantityFromAllActuals(item)}
                  estimates={state.estimates}
                />
              ))}
              <CardBody className="grid grid-cols-1 gap-3">
                <p className="text-xs text-ink-subtle">
                  “Expected” is what the estimate allows for the quantity that was produced.
                </p>
                <ServerErrors errors={state.rebuildTask.serverErrors} />
                <Btn
                  className="w-full"
                  isPending={state.rebuildTask.isRunning}
                  onClick={() => state.rebuildTask.start()}
                >
                  Force Rebuild Actuals
                </Btn>
              </CardBody>
            </>
          ) : (
            <ProfitEstimates items={items} estimates={state.estimates} />
          )}
        </>
      )}
    </LoadedItems>
  );
});
