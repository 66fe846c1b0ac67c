import { tracked } from '@core/reactive/tracked';
import type { Flow, Run } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { settled } from '@core/tasks/waits';
import { useViewState } from '@core/views/use-view-state';
import { ViewState } from '@core/views/view-state';
import { UnsavedWork } from '@platform/page/unsaved-work';
import type { ViewLineup } from '@records/lineup-view/lineup';
import type { ViewLineupShift } from '@records/lineup-view/shift';
import { Btn } from '@ui/buttons/btn';
import { CardBody } from '@ui/cards/card';
import { Checkbox } from '@ui/inputs/checkbox';
import { TextArea } from '@ui/inputs/text-area';
import { observer } from 'mobx-react-lite';
import { asOffered, dispatchAsShown } from './dispatch-as-shown';
import { DoubtfulShifts } from './doubtful-shifts';

interface Props {
  /** Load the lineup with its lineup shifts, their shifts, and its dispatches with their shifts. */
  lineup: ViewLineup;
  /** Loads the lineup again. The button waits for that, so that nobody dispatches the same shifts twice. */
  afterDispatch: () => Run<unknown>;
}

class DispatchSummaryState extends ViewState<Props> {
  @tracked accessor comment = '';
  @tracked accessor autoOfferCustomerTenders = true;
  @tracked accessor autoOfferTruckerTenders = false;

  override setUp(): void {
    this.onDestroy(this.use(UnsavedWork).add(() => this.comment !== ''));
  }

  get undispatchedCount(): number {
    return this.props.lineup.lineupJobScheduleShifts.filter((shift) => !shift.hasLineupDispatchShift).length;
  }

  get waiting(): ViewLineupShift[] {
    return this.props.lineup.lineupJobScheduleShifts.filter((shift) => shift.isWaitingForDispatch);
  }

  get dispatchedCount(): number {
    return this.props.lineup.lineupDispatches
      .flatMap((dispatch) => dispatch.lineupDispatchShifts)
      .map((taken) => taken.lineupJobScheduleShift?.jobScheduleShift)
      .filter((shift) => shift && !shift.cancelledAt).length;
  }

  /** Once most of a lineup has been dispatched, shifts that are added late are dispatched on the lineup's own page. */
  get isDispatchable(): boolean {
    return this.undispatchedCount > this.dispatchedCount;
  }

  createDispatchTask = task(this, { policy: 'drop' }, function* (): Flow {
    const { comment, autoOfferCustomerTenders, autoOfferTruckerTenders } = this;
    const choices = {
      comment,
      autoOfferCustomerTenders,
      autoOfferTruckerTenders,
      autoAcceptTruckerTenders: false,
    };
    if (yield* dispatchAsShown(this, asOffered(this.waiting), choices)) this.comment = '';

    yield* settled(this.props.afterDispatch());
  });
}

/** Dispatches one lineup from another page. Put this in a card. */
export const DispatchSummary = observer(function DispatchSummary(props: Props) {
  const summary = useViewState(DispatchSummaryState, props);

  return (
    <CardBody className="grid grid-cols-1 gap-3">
      <p className="text-ink-muted">
        Of the lineup’s shifts, {summary.dispatchedCount} dispatched and {summary.undispatchedCount} not yet.
        {!summary.isDispatchable &&
          summary.undispatchedCount > 0 &&
          ' Dispatch late additions from the lineup’s page.'}
      </p>

      {summary.isDispatchable && (
        <>
          <DoubtfulShifts waiting={summary.waiting} />
          <TextArea
            label="Dispatch comment"
            value={summary.comment}
            onChange={(text) => (summary.comment = text ?? '')}
          />
          <div className="flex flex-wrap items-center gap-x-5 gap-y-2">
            <Checkbox
              label="Offer customer tenders"
              value={summary.autoOfferCustomerTenders}
              onChange={(isOn) => (summary.autoOfferCustomerTenders = isOn)}
            />
            <Checkbox
              label="Offer trucker tenders"
              hint={!summary.autoOfferTruckerTenders && 'Otherwise no trucker is asked yet.'}
              value={summary.autoOfferTruckerTenders}
              onChange={(isOn) => (summary.autoOfferTruckerTenders = isOn)}
            />
            <Btn
              className="ml-auto"
              isDisabled={summary.waiting.length === 0}
              isPending={summary.createDispatchTask.isRunning}
              onClick={summary.createDispatchTask.start}
            >
              Dispatch Lineup
            </Btn>
          </div>
        </>
      )}
    </CardBody>
  );
});
