import { useService } from '@core/services/use-service';
import type { SiteEventKind, SiteEventType } from '@records/shifts/site-event';
import { FormDialog } from '@ui/forms/form-dialog';
import { useForm } from '@ui/forms/use-form';
import { RadioGroup } from '@ui/inputs/radio-group';
import { SegmentedInput } from '@ui/inputs/segmented-input';
import { keyOptions, type Option } from '@ui/selects/option';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { InspectionsManager } from './inspections-manager';

const EVENT_TYPES: readonly Option<SiteEventType>[] = [
  { value: 'arrive_site', label: 'Arrived at the site' },
  { value: 'depart_site', label: 'Left the site' },
  { value: 'start_work', label: 'Started work on this load' },
  { value: 'stop_work', label: 'Stopped work on this load' },
];

const EVENT_KINDS = keyOptions<SiteEventKind>(['load', 'unload', 'pour']);

interface Props {
  ticketId: string;
  /** The inspector's position, if it is known. */
  position?: { lat: number; lng: number };
  onClose: () => void;
}

/** Records what a ticket's truck is doing now. The dialog closes at once, also without a connection. */
export const SiteEventDialog = observer(function SiteEventDialog({ ticketId, position, onClose }: Props) {
  const manager = useService(InspectionsManager);
  const [model] = useState(() => manager.buildSiteEvent(ticketId, position?.lat, position?.lng));

  const form = useForm({
    model,
    submit() {
      manager.stage(model);
      manager.saveAllTask.start();
    },
    afterSubmit: onClose,
  });

  return (
    <FormDialog form={form} submitLabel="Save" title="Record Event" onClose={onClose}>
      <RadioGroup {...form.field('eventType', { label: 'The truck' })} options={EVENT_TYPES} />
      <SegmentedInput {...form.field('eventKind', { label: 'Kind of work' })} options={EVENT_KINDS} />
    </FormDialog>
  );
});
