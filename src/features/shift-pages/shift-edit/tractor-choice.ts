import { tracked } from '@core/reactive/tracked';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { ViewState } from '@core/views/view-state';
import { saveValidValues } from '@data/persistence/save-values';
import type { Shift } from '@features/shifts/frame/shift';
import { sortBy } from '@lib/lists/sort-by';
import { containsText } from '@lib/text/search';

type Tractor = RecordOf<'tractor'>;

interface Props {
  shift: Shift;
  tractors: readonly Tractor[];
}

/** The tractor of a shift that has ended. The shift stays as it is until the save. */
export class TractorChoice extends ViewState<Props> {
  @tracked accessor tractorSearchQuery = '';
  /** Undefined until the user has picked a tractor, or has removed the present one. */
  @tracked private accessor pickedId: string | null | undefined;

  get needsSaving(): boolean {
    return this.pickedId !== undefined;
  }

  get tractorId(): string | null {
    return this.pickedId === undefined ? this.props.shift.tractorId : this.pickedId;
  }

  get tractor(): Tractor | undefined {
    const { shift, tractors } = this.props;
    return [...tractors, shift.tractor].find((each) => each?.id === this.tractorId) ?? undefined;
  }

  get filteredTractors(): Tractor[] {
    return tractorsMatching(this.props.tractors, this.tractorSearchQuery);
  }

  readonly setTractor = (id: string | null): void => {
    this.pickedId = id;
  };

  *save(): Flow {
    const { shift } = this.props;
    if (this.needsSaving) yield* saveValidValues(shift, { tractorId: this.tractorId });
  }
}

/** The tractors whose number holds any of the words. */
export function tractorsMatching<Each extends Pick<Tractor, 'number'>>(
  tractors: readonly Each[],
  text: string,
): Each[] {
  const words = text.split(' ');
  const matches = tractors.filter(({ number }) => words.some((word) => containsText(number ?? '', word)));

  return sortBy(matches, 'number');
}
