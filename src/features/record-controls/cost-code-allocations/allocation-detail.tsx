import { useService } from '@core/services/use-service';
import type { Flow } from '@core/tasks/run';
import { sleep } from '@core/tasks/waits';
import { useTask } from '@core/views/use-task';
import { useRecord } from '@data/loading/use-record';
import { roundTo } from '@lib/numbers/arithmetic';
import { Device } from '@platform/shell/device';
import { Btn } from '@ui/buttons/btn';
import { readTypedNumber } from '@ui/inputs/read-typed-number';
import { TextInput } from '@ui/inputs/text-input';
import { useHeldText } from '@ui/inputs/use-held-text';
import { observer } from 'mobx-react-lite';
import { durationOfShare, percentOfDuration } from './duration-share';

const TYPING_PAUSE = 2000;

interface Props {
  costCodeId: string;
  /** A fraction: 0.25 is a quarter. Undefined if several subjects are edited together, and their shares differ. */
  share: number | undefined;
  /** If this is given, the user can also enter the share as a duration. */
  totalDurationMinutes?: number;
  onChange: (percent: number) => void;
  onRemove: () => void;
}

export const AllocationDetail = observer(function AllocationDetail(props: Props) {
  const { costCodeId, share, totalDurationMinutes: total, onChange, onRemove } = props;
  const { hasDecimalComma } = useService(Device);
  const label = useRecord('cost-code', costCodeId)?.label ?? 'Cost code';

  return (
    <li className="flex flex-wrap items-center gap-2">
      <span className="min-w-0 grow basis-40 wrap-break-word">{label}</span>

      <div className="flex items-center gap-2">
        {' '}
        <ShareInput
          label={`Percentage of ${label}`}
          suffix="%"
          value={share === undefined ? '' : String(roundTo(share * 100, 2))}
          read={(text) => percentIn(text, hasDecimalComma)}
          unreadableError="Enter 0 to 100"
          onChange={onChange}
        />
        {total !== undefined && (
          <ShareInput
            label={`Duration of ${label}`}
            value={share === undefined ? '' : durationOfShare(share, total)}
            read={(text) => percentOfDuration(text, total)}
            unreadableError={`Enter up to ${durationOfShare(1, total)}`}
            onChange={onChange}
          />
        )}
        <Btn variant="ghost" size="sm" icon="times" aria-label={`Remove ${label}`} onClick={onRemove} />
      </div>
    </li>
  );
});

/** Returns null unless the text is a number from 0 to 100. Otherwise, a slip such as "600" would give one code everything. */
function percentIn(text: string, hasDecimalComma: boolean): number | null {
  const percent = readTypedNumber(text, hasDecimalComma) ?? null;
  return percent !== null && percent >= 0 && percent <= 100 ? percent : null;
}

interface ShareInputProps {
  label: string;
  suffix?: string;
  value: string;
  read: (text: string) => number | null;
  unreadableError: string;
  onChange: (percent: number) => void;
}

/**
 * Applies the typed share after a pause, or when the user leaves the field. Otherwise, the other shares would jump with each
 * key.
 */
const ShareInput = observer(function ShareInput({
  read,
  unreadableError,
  onChange,
  value,
  ...look
}: ShareInputProps) {
  const held = useHeldText({ label: look.label, value });

  const applyTask = useTask({ policy: 'restartable' }, function* (text: string, pause: number): Flow {
    if (pause > 0) yield* sleep(pause);

    const percent = read(text);
    if (percent === null) return;

    onChange(percent);
    held.drop();
  });

  return (
    <TextInput
      {...look}
      isLabelHidden
      size="sm"
      className="w-24"
      placeholder={value ? undefined : 'Varies'}
      value={held.text ?? value}
      error={held.error}
      onChange={(text) => {
        held.hold(text, read(text) === null ? unreadableError : undefined);
        applyTask.start(text, TYPING_PAUSE);
      }}
      onCommit={() => held.finish() && held.text !== undefined && applyTask.start(held.text, 0)}
    />
  );
});
