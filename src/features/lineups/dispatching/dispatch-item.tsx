import type { Flow } from '@core/tasks/run';
import { useTask } from '@core/views/use-task';
import { toTheEnd } from '@data/persistence/to-the-end';
import { trySave } from '@data/persistence/try-save';
import { Store } from '@data/store/store';
import { countOf } from '@lib/text/pluralize';
import { useFormatDateTime } from '@platform/time/use-format-date-time';
import type { LineupDispatch } from '@records/lineups/lineup-dispatch';
import { Badge } from '@ui/badges/badge';
import { Btn } from '@ui/buttons/btn';
import { Checkbox } from '@ui/inputs/checkbox';
import { Facts } from '@ui/text/facts';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { fulfillmentMessages, groupByJob } from './dispatch-texts';
import { mayOfferAgain } from './may-offer-again';

interface Props {
  lineupDispatch: LineupDispatch;
  afterQueue: () => void;
}

export const DispatchItem = observer(function DispatchItem({ lineupDispatch: dispatch, afterQueue }: Props) {
  const formatDateTime = useFormatDateTime();
  const [choice, setChoice] = useState<boolean>();
  const isExpanded = choice ?? dispatch.hasFailed;

  return (
    <li className="grid grid-cols-1 gap-2 px-gutter py-3 wrap-anywhere">
      <div className="flex items-start gap-2">
        <div className="min-w-0 grow">
          <p className="font-medium">{dispatch.lineup?.customer?.companyName}</p>
          <div className="text-[0.8125rem]/4.5 text-ink-muted">
            <Facts
              of={[
                countOf(dispatch.lineupDispatchShiftsLength, 'shift'),
                formatDateTime(dispatch.createdAt, 'ddd h:mm A'),
                dispatch.createdBy?.name,
              ]}
            />
          </div>
        </div>
        <Outcome dispatch={dispatch} />
        <Btn
          variant="ghost"
          size="sm"
          className="-my-1 -mr-1.5"
          icon={isExpanded ? 'chevron-up' : 'chevron-down'}
          aria-label="Details of the dispatch"
          aria-expanded={isExpanded}
          onClick={() => setChoice(!isExpanded)}
        />
      </div>

      {isExpanded && <Details lineupDispatch={dispatch} afterQueue={afterQueue} />}
    </li>
  );
});

const Outcome = observer(function Outcome({ dispatch }: { dispatch: LineupDispatch }) {
  if (dispatch.isPending) return <Badge tone="blue">Fulfilling</Badge>;

  return dispatch.hasFailed ? <Badge tone="red">Failed</Badge> : <Badge>Fulfilled</Badge>;
});

const Details = observer(function Details({ lineupDispatch: dispatch, afterQueue }: Props) {
  const shifts = dispatch.lineupDispatchShifts.map((taken) => taken.lineupJobScheduleShift?.jobScheduleShift);

  // If the user leaves the page at once, the dispatch still runs. A question about it then shows on the next page.
  const runTask = useTask({ policy: 'drop' }, () =>
    toTheEnd(dispatch, function* (): Flow {
      if (!(yield* mayOfferAgain(dispatch))) return;

      yield* trySave(
        dispatch.use(Store).create('lineup-dispatch-fulfillment-clerk'),
        { lineupDispatch: dispatch },
        { successMessage: 'Lineup dispatch fulfillment has been queued.', onSuccess: afterQueue },
      );
    }),
  );

  return (
    <div className="grid grid-cols-1 gap-2 text-[0.8125rem]/4.5">
      {dispatch.comment && <p className="whitespace-pre-line">“{dispatch.comment}”</p>}
      <p className="whitespace-pre-line text-ink-muted">{groupByJob(shifts).join('\n')}</p>
      <p className={dispatch.hasFailed ? 'whitespace-pre-line text-danger-ink' : 'whitespace-pre-line'}>
        {fulfillmentMessages(dispatch.meta.fulfillment_results).join('\n')}
      </p>

      <Checkbox
        label="Offer customer tenders"
        value={dispatch.autoOfferCustomerTenders}
        onChange={(autoOfferCustomerTenders) => trySave(dispatch, { autoOfferCustomerTenders })}
      />
      <Checkbox
        label="Offer trucker tenders"
        value={dispatch.autoOfferTruckerTenders}
        onChange={(autoOfferTruckerTenders) => trySave(dispatch, { autoOfferTruckerTenders })}
      />
      <Btn
        size="sm"
        className="justify-self-start"
        isPending={runTask.isRunning}
        isDisabled={!!dispatch.isFulfilling}
        onClick={() => runTask.start()}
      >
        Run Again
      </Btn>
    </div>
  );
});
