import { useService } from '@core/services/use-service';
import type { TicketProps } from '@features/tickets/statuses/ticket-status';
import { formatNumber } from '@lib/numbers/format-number';
import type { Maybe } from '@lib/values/presence';
import { useFormatWhen } from '@platform/time/use-format-date-time';
import { SessionUser } from '@session/user/session-user';
import { Btn } from '@ui/buttons/btn';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { DiversionDialog } from './diversion-dialog';

/** Shows to which site a load was diverted. The branch can add a diversion, or change it. */
export const TicketDiversion = observer(function TicketDiversion({
  ticket,
  brokerId,
}: TicketProps & { brokerId: Maybe<string> }) {
  const formatWhen = useFormatWhen();
  const { isMemberOfBranch } = useService(SessionUser);
  const [isOpen, setIsOpen] = useState(false);
  const diversion = ticket.diversion?.isNew ? null : ticket.diversion;
  const close = () => setIsOpen(false);

  return (
    <div className="flex flex-wrap items-center gap-2">
      {diversion && (
        <span className="min-w-0">
          {formatNumber(diversion.divertedTons, { precision: 2 })} tons to {diversion.newJobSite?.name} on{' '}
          {formatWhen(diversion.newDeliveryDate)}
        </span>
      )}
      {isMemberOfBranch && (
        <Btn size="xs" onClick={() => setIsOpen(true)}>
          {diversion ? 'Edit Diversion' : 'Divert Load'}
        </Btn>
      )}
      {isOpen && (
        <DiversionDialog
          {...{ ticket, brokerId }}
          diversionId={diversion?.id}
          afterChange={close}
          onClose={close}
        />
      )}
    </div>
  );
});
