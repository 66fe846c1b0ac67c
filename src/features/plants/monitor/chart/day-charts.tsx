import { SLIDESHOW_TIMEOUTS } from '@lib/constants/slideshow';
import { formatJobName } from '@lib/labels/job-labels';
import { toggled } from '@lib/lists/membership';
import { uniq } from '@lib/lists/uniq';
import { clamp } from '@lib/numbers/arithmetic';
import { sumBy } from '@lib/numbers/statistics';
import { countOf } from '@lib/text/pluralize';
import { compact } from '@lib/values/presence';
import { Btn } from '@ui/buttons/btn';
import { BtnToggle } from '@ui/buttons/btn-toggle';
import { useRepeater } from '@ui/motion/use-repeater';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import type { PlannedMovement } from '../records/chart-plan';
import type { ChartTicket } from '../records/chart-ticket';
import { ALL, type SiteDay } from '../site-day';
import { DayChart } from './day-chart';
import { dayLoads } from './day-series';

interface Props {
  day: SiteDay;
  isShowingProductionRate: boolean;
}

/** Shows a chart of the whole site, and one for each of its plans or materials. The user can also play them as slides. */
export const DayCharts = observer(function DayCharts({ day, isShowingProductionRate }: Props) {
  const { hiddenChartIds } = day;
  const [isUnfolded, setIsUnfolded] = useState(false);
  const [slide, setSlide] = useState<number>();
  const [timeoutIndex, setTimeoutIndex] = useState(5);

  const ids = uniq(
    compact([
      ...day.gridMovements.map((movement) => day.chartIdOfMovement(movement)),
      ...day.gridTickets.map((ticket) => day.chartIdOfTicket(ticket)),
    ]),
  );
  const isSlideShow = slide !== undefined;
  const parts = ids.length > 1 ? ids.filter((id) => !hiddenChartIds.includes(id)) : [];
  // A selected chart narrows the figures below. It stays, so that the user sees why, and can end that.
  const isSelected = (id: string) => day.selectedChartIds.includes(id);
  const shownIds = [ALL, ...parts.filter((id) => isUnfolded || isSlideShow || isSelected(id))];
  const foldedCount = parts.length + 1 - shownIds.length;
  const slideId = isSlideShow ? shownIds[slide % shownIds.length] : undefined;
  const step = (by: number) => setSlide(((slide ?? 0) + by + shownIds.length) % shownIds.length);
  const seconds = SLIDESHOW_TIMEOUTS[timeoutIndex] ?? 60;
  const changeTimeout = (by: number) =>
    setTimeoutIndex(clamp(timeoutIndex + by, 0, SLIDESHOW_TIMEOUTS.length - 1));

  function hide(id: string) {
    day.hiddenChartIds = toggled(hiddenChartIds, id);
    if (isSelected(id)) day.selectChartId(id);
  }

  return (
    <section aria-label="Charts" className="flex flex-col gap-3">
      <div className={isSlideShow ? undefined : 'grid grid-cols-1 gap-4 xl:grid-cols-2'}>
        {(slideId ? [slideId] : shownIds).map((id) => (
          <ChartCard
            key={id}
            {...{ id, day, isShowingProductionRate }}
            isWide={id === ALL}
            onHide={isSlideShow || id === ALL ? undefined : () => hide(id)}
          />
        ))}
      </div>

      <div className="flex flex-wrap items-center gap-2 empty:hidden">
        {isSlideShow ? (
          <>
            <Btn size="sm" icon="chevron-left" aria-label="Previous slide" onClick={() => step(-1)} />
            <Btn size="sm" icon="chevron-right" aria-label="Next slide" onClick={() => step(1)} />
            <Btn size="sm" icon="minus" aria-label="Shorter" onClick={() => changeTimeout(-1)} />
            <span className="text-xs tabular-nums text-ink-muted">{seconds} s</span>
            <Btn size="sm" icon="plus" aria-label="Longer" onClick={() => changeTimeout(1)} />
            <Btn size="sm" onClick={() => setSlide(undefined)}>
              End Slide Show
            </Btn>
            <Advance key={`${slide}-${seconds}`} seconds={seconds} onAdvance={() => step(1)} />
          </>
        ) : (
          parts.length > 0 && (
            <>
              {(isUnfolded || foldedCount > 0) && (
                <Btn size="sm" aria-expanded={isUnfolded} onClick={() => setIsUnfolded(!isUnfolded)}>
                  {isUnfolded ? 'Whole Site Only' : `Show ${countOf(foldedCount, 'More Chart')}`}
                </Btn>
              )}
              <Btn size="sm" icon="play" onClick={() => setSlide(0)}>
                Slide Show
              </Btn>
            </>
          )
        )}
        {hiddenChartIds.length > 0 && !isSlideShow && (
          <Btn size="sm" onClick={() => (day.hiddenChartIds = [])}>
            Show Hidden Charts
          </Btn>
        )}
      </div>
    </section>
  );
});

/** Shows the next slide after some seconds. Use the slide as its `key`, so that each slide gets the full time. */
function Advance({ seconds, onAdvance }: { seconds: number; onAdvance: () => void }) {
  useRepeater(onAdvance, seconds * 1000);

  return null;
}

interface CardProps extends Props {
  id: string;
  isWide: boolean;
  onHide?: () => void;
}

const ChartCard = observer(function ChartCard({
  id,
  day,
  isShowingProductionRate,
  isWide,
  onHide,
}: CardProps) {
  const isAll = id === ALL;
  const belongs = (chartId: string | null | undefined) => isAll || chartId === id;

  const movements = day.gridMovements.filter((movement) => belongs(day.chartIdOfMovement(movement)));
  const tickets = day.gridTickets.filter((ticket) => belongs(day.chartIdOfTicket(ticket)));
  const isOfPlan = !isAll && day.props.gridBy === 'job-production-plan';
  const title = isAll ? 'Whole site' : titleOf(day, id);

  return (
    <DayChart
      title={title}
      className={isWide ? 'xl:col-span-2' : undefined}
      actions={
        !isAll && (
          <>
            <BtnToggle
              size="xs"
              icon="filter"
              aria-label={`Only ${title}`}
              isActive={day.selectedChartIds.includes(id)}
              onClick={() => day.selectChartId(id)}
            />
            {onHide && <Btn size="xs" icon="eye-slash" aria-label={`Hide ${title}`} onClick={onHide} />}
          </>
        )
      }
      planned={dayLoads(movements, (movement) => readMovement(day, movement))}
      actual={dayLoads(tickets, (ticket) => readTicket(day, ticket))}
      untimedTons={sumBy(
        movements.filter(({ at }) => !at),
        'quantity',
      )}
      incidents={
        isOfPlan ? day.incidents.filter((incident) => incident.jobProductionPlanId === id) : day.incidents
      }
      isOfOnePlan={uniq(movements.map((movement) => movement.job_production_plan_id)).length === 1}
      materialNameOf={(typeId) => day.typeOf(typeId)?.displayName ?? 'Other material'}
      isShowingProductionRate={isShowingProductionRate}
      timeZoneId={day.timeZoneId}
    />
  );
});

function titleOf(day: SiteDay, id: string): string {
  return day.props.gridBy === 'material-type'
    ? (day.typeOf(id)?.displayName ?? 'Other material')
    : formatJobName(day.planOf(id));
}

function readMovement(day: SiteDay, movement: PlannedMovement) {
  return {
    at: movement.at,
    tons: movement.quantity,
    isOutbound: day.isOutboundMovement(movement),
    materialTypeId: movement.material_type_id,
  };
}

function readTicket(day: SiteDay, ticket: ChartTicket) {
  return {
    at: ticket.transactionAt,
    tons: ticket.tons,
    isOutbound: day.isOutboundTicket(ticket),
    materialTypeId: ticket.mostLikelyMatchingPlannedMaterialType?.id,
  };
}
