import { useComputedTask } from '@core/views/use-computed-task';
import type { BaseModel } from '@data/records/base-model';
import type { Maybe } from '@lib/values/presence';
import { Btn } from '@ui/buttons/btn';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { PreloadDialog } from './preload-dialog';
import { fetchPreloads, preloadLabel, preloadOf } from './preloads';

/** Shows the trailer on which a ticket's load waited, with a button to record or change it. */
export const TicketPreload = observer(function TicketPreload({
  ticket,
  brokerId,
}: {
  ticket: BaseModel;
  brokerId: Maybe<string>;
}) {
  const [isOpen, setIsOpen] = useState(false);
  const loaded = useComputedTask(ticket.id, (id) => fetchPreloads(ticket.app, [id]));
  const preload = preloadOf(ticket);

  return (
    <div className="flex flex-wrap items-center gap-2">
      {preload && <span className="min-w-0">{preloadLabel(preload)}</span>}
      <Btn size="xs" isDisabled={!loaded.value} onClick={() => setIsOpen(true)}>
        {preload ? 'Edit Preload' : 'Mark as Preloaded'}
      </Btn>
      {isOpen && <PreloadDialog {...{ ticket, brokerId }} onClose={() => setIsOpen(false)} />}
    </div>
  );
});
