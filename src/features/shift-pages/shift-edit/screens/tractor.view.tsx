import { routeView } from '@core/router/route-view';
import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import type { Loadable } from '@core/tasks/loadable';
import { useViewState } from '@core/views/use-view-state';
import type { Shift } from '@features/shifts/frame/shift';
import { SessionUser } from '@session/user/session-user';
import { Btn } from '@ui/buttons/btn';
import { Form } from '@ui/forms/form';
import { useForm } from '@ui/forms/use-form';
import { Icon } from '@ui/icons/icon';
import { SearchInput } from '@ui/inputs/search-input';
import { ListItem } from '@ui/lists/list-item';
import { LoadedList } from '@ui/lists/loaded-list';
import { observer } from 'mobx-react-lite';
import { ShiftEditPage } from '../shift-edit-page';
import { TractorChoice } from '../tractor-choice';
import { useToShift } from '../use-to-shift';
import { whyNotAssignable } from '../why-not-assignable';
import { TractorRoute } from './tractor.route';

const TOO_EARLY =
  'The tractor can be changed here once the shift has ended. Until then it is the one that pulls the trailer.';

export const TractorView = routeView(TractorRoute, ({ modelTask }) => {
  const user = useService(SessionUser);
  const whyNot = (shift: Shift) => whyNotAssignable(shift, user) ?? (shift.hasEnded ? null : TOO_EARLY);

  return (
    <ShiftEditPage title="Choose Tractor" icon="tractor" whyNot={whyNot}>
      {(shift) => <TractorForm shift={shift} load={modelTask} />}
    </ShiftEditPage>
  );
});

interface Props {
  shift: Shift;
  load: Loadable<readonly RecordOf<'tractor'>[]>;
}

const TractorForm = observer(function TractorForm({ shift, load }: Props) {
  const { toShift, toReloadedShift } = useToShift();
  const choice = useViewState(TractorChoice, { shift, tractors: load.value ?? [] });
  const form = useForm({ model: choice, afterSubmit: toReloadedShift });

  return (
    <Form form={form} onCancel={toShift}>
      <div className="flex min-h-control-sm items-center justify-between gap-2 rounded-card bg-sunken p-3">
        <output className="min-w-0 font-medium wrap-anywhere">
          {choice.tractor ? (
            `Tractor ${choice.tractor.number ?? ''}`
          ) : (
            <span className="text-ink-muted">No tractor</span>
          )}
        </output>
        {choice.tractorId && (
          <Btn variant="ghost" size="sm" onClick={() => choice.setTractor(null)}>
            Remove
          </Btn>
        )}
      </div>

      <SearchInput
        placeholder="Number"
        value={choice.tractorSearchQuery}
        debounce={0}
        onSearch={(text) => (choice.tractorSearchQuery = text)}
      />
      <LoadedList
        aria-label="tractors"
        className="max-h-[55dvh] overflow-y-auto"
        from={load}
        items={choice.filteredTractors}
        empty={{ title: 'No tractors found', isCompact: true }}
      >
        {({ id, number, plateNumber }) => (
          <ListItem
            title={`Tractor ${number ?? ''}`}
            subtitle={plateNumber}
            isSelected={id === choice.tractorId}
            onClick={() => choice.setTractor(id)}
            aside={id === choice.tractorId && <Icon name="check" />}
          />
        )}
      </LoadedList>
    </Form>
  );
});
