import { tracked } from '@core/reactive/tracked';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { sleep } from '@core/tasks/waits';
import { useViewState } from '@core/views/use-view-state';
import { ViewState } from '@core/views/view-state';
import { joinPresent } from '@lib/text/join';
import { countOf } from '@lib/text/pluralize';
import { FlashMessages } from '@platform/flash/flash-messages';
import { UnsavedWork } from '@platform/page/unsaved-work';
import { reloadLineupShifts } from '@records/lineup-view/queries';
import type { ViewLineupShift } from '@records/lineup-view/shift';
import { Btn } from '@ui/buttons/btn';
import { CardBody } from '@ui/cards/card';
import { Checkbox } from '@ui/inputs/checkbox';
import { TextArea } from '@ui/inputs/text-area';
import { observer } from 'mobx-react-lite';
import { asOffered, dispatchAsShown, type Offered } from './dispatch-as-shown';
import { DoubtfulShifts } from './doubtful-shifts';

const COUNTDOWN_SECONDS = 3;
const LEFT_TOO_SOON = 'Nothing was dispatched, because you left before the countdown had ended.';

interface Props {
  /**
   * The shifts that wait for a dispatch. Each of their lineups is dispatched separately. Undefined until all shifts are loaded.
   */
  waiting: readonly ViewLineupShift[] | undefined;
  /** Also called after a refusal, because other lineups may have been dispatched. */
  afterDispatch: () => void;
}

class DispatchFormState extends ViewState<Props> {
  @tracked accessor comment = '';
  @tracked accessor autoOfferCustomerTenders = true;
  @tracked accessor autoOfferTruckerTenders = true;
  @tracked accessor autoAcceptTruckerTenders = false;
  @tracked accessor isShowingAutoOfferInfo = false;
  @tracked accessor countdownClock = COUNTDOWN_SECONDS;

  override setUp(): void {
    this.onDestroy(
      this.use(UnsavedWork).add(() => this.comment !== '' || this.initiateDispatchTask.isRunning),
    );
  }

  initiateDispatchTask = task(this, { policy: 'drop' }, function* (): Flow {
    const offered = asOffered(this.props.waiting ?? []);

    try {
      for (this.countdownClock = COUNTDOWN_SECONDS; this.countdownClock > 0; this.countdownClock--)
        yield* sleep(1000);
    } finally {
      // A user who has left cannot cancel the dispatch any more. So it stops here, and a notice says so.
      if (this.isDestroyed) this.use(FlashMessages).warning(LEFT_TOO_SOON);
    }

    this.createDispatchTask.start(offered);
  });

  createDispatchTask = task(this, { policy: 'drop' }, function* (offered: Offered): Flow {
    const { comment, autoOfferCustomerTenders, autoOfferTruckerTenders } = this;

    const isDispatched = yield* dispatchAsShown(this, offered, {
      comment,
      autoOfferCustomerTenders,
      autoOfferTruckerTenders,
      autoAcceptTruckerTenders: autoOfferTruckerTenders && this.autoAcceptTruckerTenders,
    });
    if (isDispatched && this.comment === comment) this.comment = '';
    // The truckers of this dispatch have agreed by phone, but those of the next one have not.
    if (isDispatched) this.autoAcceptTruckerTenders = false;

    this.props.afterDispatch();
    yield* reloadLineupShifts(this, [...offered.keys()]);
  });
}

/** Put this in a card. The countdown is cancelled with a separate button, so a double click still dispatches. */
export const DispatchForm = observer(function DispatchForm(props: Props) {
  const form = useViewState(DispatchFormState, props);
  const isInitiatingDispatch = form.initiateDispatchTask.isRunning;
  const count = props.waiting?.length;
  const readyLabel =
    count === 0 ? 'No shifts ready' : joinPresent(['Dispatch', count && countOf(count, 'shift')], ' ');

  return (
    <CardBody className="grid grid-cols-1 gap-3">
      <DoubtfulShifts waiting={props.waiting ?? []} />
      <TextArea label="Comment" value={form.comment} onChange={(text) => (form.comment = text ?? '')} />

      <div className="grid grid-cols-1 gap-1.5">
        <Checkbox
          label="Offer customer tenders"
          hint={
            form.isShowingAutoOfferInfo &&
            'Orders the trucks from the branch. Otherwise the orders stay drafts.'
          }
          value={form.autoOfferCustomerTenders}
          onChange={(isOn) => (form.autoOfferCustomerTenders = isOn)}
        />
        <Checkbox
          label="Offer trucker tenders"
          hint={
            form.isShowingAutoOfferInfo && 'Sends each trucker its shifts. Otherwise the tenders stay drafts.'
          }
          value={form.autoOfferTruckerTenders}
          onChange={(isOn) => (form.autoOfferTruckerTenders = isOn)}
        />
        <Checkbox
          label="Accept for the truckers"
          hint={form.isShowingAutoOfferInfo && 'The shifts are booked without waiting for an answer.'}
          isDisabled={!form.autoOfferTruckerTenders}
          value={form.autoOfferTruckerTenders && form.autoAcceptTruckerTenders}
          onChange={(isOn) => (form.autoAcceptTruckerTenders = isOn)}
        />
      </div>

      <div className="flex gap-2">
        <Btn
          variant="primary"
          className="grow"
          isDisabled={!count}
          isPending={form.createDispatchTask.isRunning}
          onClick={form.initiateDispatchTask.start}
        >
          {isInitiatingDispatch ? `Dispatching in ${form.countdownClock}…` : readyLabel}
        </Btn>
        <Btn
          variant="ghost"
          icon="circle-info"
          aria-label="Explain the choices"
          aria-expanded={form.isShowingAutoOfferInfo}
          onClick={() => (form.isShowingAutoOfferInfo = !form.isShowingAutoOfferInfo)}
        />
      </div>

      {isInitiatingDispatch && (
        <Btn icon="undo" onClick={() => form.initiateDispatchTask.cancelAll()}>
          Cancel Dispatch
        </Btn>
      )}
    </CardBody>
  );
});
