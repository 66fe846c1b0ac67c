import { useViewState } from '@core/views/use-view-state';
import { BtnToggle } from '@ui/buttons/btn-toggle';
import { EmptyState } from '@ui/states/empty-state';
import { observer } from 'mobx-react-lite';
import { type ComponentProps, useState } from 'react';
import { type Choices, passesChoices } from './choices';
import { Corrections } from './corrections';
import { TicketChoices } from './ticket-choices';
import { TicketTable } from './ticket-table';

interface Props extends Omit<ComponentProps<typeof TicketTable>, 'corrections'> {
  /** Lets only the material site, the customers and the plan narrow the tickets. */
  doNotFilter?: boolean;
}

/** A ticket table that the user can narrow, for pages whose address does not hold the choices. */
export const NarrowableTickets = observer(function NarrowableTickets({
  tickets,
  doNotFilter,
  ...table
}: Props) {
  const { hiddenColumns } = table;
  const corrections = useViewState(Corrections, {});
  const [isNarrowing, setIsNarrowing] = useState(false);
  const [choices, setChoices] = useState<Choices>({});
  const rows = tickets.filter((ticket) => passesChoices(ticket, choices, { doNotFilter }));

  function toggle() {
    setIsNarrowing(!isNarrowing);
    setChoices({});
  }

  return (
    <div className="grid grid-cols-1 gap-3">
      <BtnToggle icon="sliders" className="justify-self-end" isActive={isNarrowing} onClick={toggle}>
        Narrow
      </BtnToggle>
      {isNarrowing && (
        <TicketChoices
          {...{ tickets, choices, hiddenColumns }}
          onChoose={(key, value) => setChoices({ ...choices, [key]: value })}
        />
      )}
      {rows.length === 0 ? (
        <EmptyState icon="material-transaction" title="No such tickets" description="Try other choices." />
      ) : (
        <TicketTable {...table} tickets={rows} corrections={corrections} />
      )}
    </div>
  );
});
