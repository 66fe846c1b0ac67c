import { tracked } from '@core/reactive/tracked';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { settled } from '@core/tasks/waits';
import { ViewState } from '@core/views/view-state';
import { Fetch } from '@data/persistence/fetch';
import { saveValues } from '@data/persistence/save-values';
import { toTheEnd } from '@data/persistence/to-the-end';
import { resourcePath } from '@data/server/server';
import { Store } from '@data/store/store';
import { FlashMessages } from '@platform/flash/flash-messages';

const isId = (entry: string) => /^\d+$/.test(entry);

/** Has the server price invoiced tenders again. It checks first that each typed id is an invoiced tender. */
export class TenderReRating extends ViewState {
  @tracked accessor tenderIdsInput = '';
  @tracked accessor tenderIds: readonly string[] = [];
  @tracked accessor invalidIds: readonly string[] = [];
  @tracked accessor reRate = true;
  @tracked accessor reConstrain = true;
  @tracked accessor messages: readonly string[] = [];

  get isValid(): boolean {
    return this.validateTenderIdsTask.isIdle && this.tenderIds.length > 0 && this.invalidIds.length === 0;
  }

  get labels(): { label: string; recomputeLabel: string } {
    if (!this.reConstrain) return { label: 'Rates', recomputeLabel: 'Re-rate Tender' };

    return this.reRate
      ? { label: 'Rates & Driver Day Time Card Constraints', recomputeLabel: 'Re-rate, Re-constrain Tender' }
      : { label: 'Driver Day Time Card Constraints', recomputeLabel: 'Re-Constrain Tender' };
  }

  readonly setInput = (text: string | null): void => {
    // Stops a running check, because its result would be about ids that are no longer in the input.
    this.validateTenderIdsTask.cancelAll();
    // Clears the errors of the former tenders.
    this.reRateTask.reset();
    this.tenderIdsInput = text ?? '';
    this.tenderIds = [];
    this.invalidIds = [];
    this.messages = [];
  };

  /** At least one of the two is always on. */
  setFlag(flag: 'reRate' | 'reConstrain', isOn: boolean): void {
    this[flag] = isOn;
    if (!isOn) this[flag === 'reRate' ? 'reConstrain' : 'reRate'] = true;
  }

  readonly validateTenderIdsTask = task(this, { policy: 'drop' }, function* (): Flow {
    const entries = this.tenderIdsInput.split(/[\s,]+/).filter(Boolean);
    const invalidIds = entries.filter((entry) => !isId(entry));
    const candidates = entries.filter(isId);

    for (const id of candidates) if (!(yield* this.isInvoiced(id))) invalidIds.push(id);

    this.tenderIds = candidates;
    this.invalidIds = invalidIds;
  });

  readonly reRateTask = task(
    this,
    { policy: 'drop', captureErrors: true },
    function* (afterReRate: () => void): Flow {
      // Goes on if the user leaves the page, and still says how it ended.
      yield* toTheEnd(this, () => this.sendReRating(afterReRate));
    },
  );

  private *sendReRating(afterReRate: () => void): Flow {
    const { tenderIds, reRate, reConstrain } = this;
    const reRating = this.use(Store).create('tender-re-rate', { tenderIds, reRate, reConstrain });

    yield* saveValues(reRating, {});
    this.messages = reRating.messages;
    afterReRate();

    if (reRating.isSuccessful)
      this.use(FlashMessages).success('The tender was re-rated and invoices were updated.');
    else this.use(FlashMessages).error('There was a problem re-rating and updating the invoices.');
  }

  private *isInvoiced(tender: string): Flow<boolean> {
    const query = { filter: { tender }, fields: { invoices: 'id' }, page: { limit: 1 } };
    const outcome = yield* settled(this.use(Fetch).get(resourcePath('invoices'), query));

    return outcome.state === 'succeeded' && [outcome.value.data ?? []].flat().length > 0;
  }
}
