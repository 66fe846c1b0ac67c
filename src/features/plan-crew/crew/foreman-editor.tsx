import { useService } from '@core/services/use-service';
import type { PlanEditorProps } from '@features/plans/editor/plan-editor';
import { MemberPicker } from '@features/record-controls/pickers/people-pickers';
import { joinPresent } from '@lib/text/join';
import { FlashMessages } from '@platform/flash/flash-messages';
import { useAutosave } from '@ui/inline-editors/use-autosave';
import { observer } from 'mobx-react-lite';
import { requirementsOf } from './plan-crew';
import { FOREMAN, setForeman } from './set-foreman';

/** Adds a foreman. A plan may have several, so the others stay. The crew's own section can take them off. */
export const ForemanEditor = observer(function ForemanEditor({ plan }: PlanEditorProps) {
  const flashMessages = useService(FlashMessages);
  const foremen = requirementsOf(plan, 'labor').filter((each) => each.classificationName === FOREMAN);
  const names = joinPresent(
    foremen.map(({ resource }) => resource?.nickname),
    ', ',
  );

  const field = useAutosave<string | null>({
    label: FOREMAN,
    value: null,
    *save(userId) {
      if (userId && !(yield* setForeman(plan, userId)))
        flashMessages.warning('This person is not set up as a foreman, so they were not assigned.');
    },
  });

  return (
    <MemberPicker
      {...field}
      organization={{ type: 'customer', id: plan.customerId ?? '' }}
      blankLabel={names ? 'Add another' : 'Select'}
      hint={names && `On the crew: ${names}`}
      // Takes back somebody whom the server has refused. Otherwise, the form could not be saved.
      isClearable
    />
  );
});
