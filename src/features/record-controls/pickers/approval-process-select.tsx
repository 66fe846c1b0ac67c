import { humanize } from '@lib/text/casing';
import { TIME_CARD_APPROVAL_PROCESSES } from '@records/time-cards/approval-processes';
import type { ClearableProps } from '@ui/inputs/input-props';
import { keyOptions } from '@ui/selects/option';
import { Select, type SelectLook } from '@ui/selects/select';

const OPTIONS = keyOptions(TIME_CARD_APPROVAL_PROCESSES, humanize);

/** Chooses whether the office or the field approves time cards. */
export function ApprovalProcessSelect(props: ClearableProps<string> & SelectLook) {
  return <Select<string> {...props} options={OPTIONS} />;
}
