import { formatKey } from '@lib/labels/key-labels';
import { uniq } from '@lib/lists/uniq';
import { compact } from '@lib/values/presence';
import type { UserSourcedTicket } from '@records/user-sourced-tickets/user-sourced-ticket';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';
import { rawSalesCustomerOf } from '../listed-ticket';
import { type ChoiceKey, type Choices, RECORD_CHOICE_KEYS } from './choices';
import { RecordChoice } from './record-choice';

interface Props {
  /** All tickets of the list. This includes those that the present choices hide. */
  tickets: readonly UserSourcedTicket[];
  choices: Choices;
  onChoose: (key: ChoiceKey, value: string) => void;
  hiddenColumns: readonly string[];
}

/** The choices by which the user narrows loaded tickets. */
export const TicketChoices = observer(function TicketChoices({
  tickets,
  choices,
  onChoose,
  hiddenColumns,
}: Props) {
  const isOffered = (key: ChoiceKey) =>
    !['customer', 'trucker'].includes(key) || !hiddenColumns.includes(key);

  return (
    <div className="grid grid-cols-[repeat(auto-fill,minmax(9rem,1fr))] gap-3">
      {RECORD_CHOICE_KEYS.filter(isOffered).map((key) => (
        <RecordChoice key={key} kind={key} value={choices[key] ?? ''} onChange={(id) => onChoose(key, id)} />
      ))}
      <Select<string>
        label="Status"
        isClearable
        blankLabel="All"
        options={uniq(compact(tickets.map(({ status }) => status))).map((value) => ({
          value,
          label: formatKey(value),
        }))}
        selectedLabel={formatKey(choices.status)}
        value={choices.status}
        onChange={(status) => onChoose('status', status ?? '')}
      />
      <Select<string>
        label="Sales customer"
        isClearable
        blankLabel="All"
        options={uniq(compact(tickets.map(rawSalesCustomerOf))).map((value) => ({ value, label: value }))}
        selectedLabel={choices.salesCustomerId}
        value={choices.salesCustomerId}
        onChange={(id) => onChoose('salesCustomerId', id ?? '')}
      />
    </div>
  );
});
