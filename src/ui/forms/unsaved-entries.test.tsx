import { fromPromise } from '@core/tasks/waits';
import { UnsavedWork } from '@platform/page/unsaved-work';
import { act, screen, waitFor } from '@testing-library/react';
import { pickOption } from '@testing/pick-option';
import { renderKit } from '@testing/render-kit';
import { Btn } from '@ui/buttons/btn';
import { DateInput } from '@ui/dates/date-input';
import { TimeOfDayInput } from '@ui/dates/time-of-day-input';
import { InlineEditor } from '@ui/inline-editors/inline-editor';
import { Checkbox } from '@ui/inputs/checkbox';
import { NumberInput } from '@ui/inputs/number-input';
import { TextInput } from '@ui/inputs/text-input';
import { ApplyBtn, ApplyScope } from '@ui/overlays/apply-btn';
import { Dialog } from '@ui/overlays/dialog';
import { Select } from '@ui/selects/select';
import { DataTable } from '@ui/tables/data-table';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { expect, test, vi } from 'vitest';
import { Form } from './form';
import { FormDialog } from './form-dialog';
import { useForm } from './use-form';
import { useFormValues } from './use-form-values';

interface Haul {
  name: string;
  tons: number | null;
  day: string | null;
  time: string | null;
  site: string | null;
  shift: string | null;
}

const BLANK: Haul = { name: '', tons: null, day: null, time: null, site: null, shift: null };
const optionsOf = (...names: string[]) => names.map((name) => ({ value: name, label: name }));

function openForm() {
  const [submit, onClose] = [vi.fn<(haul: Haul) => void>(), vi.fn()];

  const HaulDialog = observer(function HaulDialog() {
    const form = useForm({ model: useFormValues(BLANK), submit: (haul) => submit({ ...haul }) });

    return (
      <FormDialog form={form} title="Haul" onClose={onClose}>
        <TextInput {...form.field('name')} />
        <NumberInput {...form.field('tons')} />
        <DateInput {...form.field('day')} isClearable />
        <TimeOfDayInput {...form.field('time')} />
        <Select {...form.field('site')} options={optionsOf('Plant 4')} picksOnlyOption />
        <Select {...form.field('shift')} options={optionsOf('Early', 'Late')} />
      </FormDialog>
    );
  });

  const kit = renderKit(<HaulDialog />);
  return { ...kit, submit, onClose, unsavedWork: kit.app.use(UnsavedWork) };
}

const field = (name: string) => screen.getByRole('textbox', { name });
const button = (name: string) => screen.getByRole('button', { name });

test('a form is unsaved work from a change by its user until it is undone, saved or gone', async () => {
  const { user, unsavedWork, unmount } = openForm();
  expect(screen.getByRole('combobox', { name: 'Site' })).toHaveTextContent('Plant 4');
  expect(unsavedWork.isEmpty).toBe(true);

  await user.type(field('Name'), 'E');
  expect(unsavedWork.isEmpty).toBe(false);
  await user.keyboard('{Backspace}');
  expect(unsavedWork.isEmpty).toBe(true);

  await pickOption(user, 'Shift', 'Late');
  expect(unsavedWork.isEmpty).toBe(false);
  await user.click(button('Update'));
  await waitFor(() => expect(unsavedWork.isEmpty).toBe(true));

  await user.type(field('Time'), '7');
  expect(unsavedWork.isEmpty).toBe(false);
  unmount();
  expect(unsavedWork.isEmpty).toBe(true);
});

test('a time that is stepped with the arrow keys is unsaved work', async () => {
  const { user, unsavedWork } = openForm();

  await user.click(field('Time'));
  expect(unsavedWork.isEmpty).toBe(true);
  await user.keyboard('{ArrowUp}');
  expect(unsavedWork.isEmpty).toBe(false);
});

test('a form is changed when its model is, by whatever control, until that is undone', async () => {
  const Route = observer(function Route() {
    const form = useForm({ model: useFormValues({ stops: ['Yard', 'Elm Street'] }), submit: () => {} });
    const [isOpen, setIsOpen] = useState(false);

    return (
      <Form form={form}>
        <Btn onClick={() => setIsOpen(true)}>Details</Btn>
        {isOpen && <TextInput label="Note" value="" onChange={() => {}} />}
        <Btn onClick={() => (form.model.stops = form.model.stops.toReversed())}>Reverse</Btn>
      </Form>
    );
  });
  const { app, user } = renderKit(<Route />);
  const unsavedWork = app.use(UnsavedWork);

  await user.click(button('Details'));
  expect(unsavedWork.isEmpty).toBe(true);
  await user.click(button('Reverse'));
  expect(unsavedWork.isEmpty).toBe(false);
  await user.click(button('Reverse'));
  expect(unsavedWork.isEmpty).toBe(true);
});

test('what was typed into a row that a search leaves out is still there when the row comes back', async () => {
  const Sites = observer(function Sites() {
    const [text, setText] = useState('');
    const rows = ['Elm Street', 'Oak Avenue'].map((id) => ({ id })).filter(({ id }) => id.includes(text));

    return (
      <>
        <TextInput label="Search" value={text} onChange={setText} />
        <DataTable
          aria-label="Sites"
          rows={rows}
          columns={[
            {
              header: 'Note',
              cell: ({ id }) => (
                <InlineEditor label={`Note of ${id}`} value="" save={() => {}}>
                  {(field) => <TextInput {...field} label={id} />}
                </InlineEditor>
              ),
            },
          ]}
        />
      </>
    );
  });
  const { app, user } = renderKit(<Sites />);

  await user.click(screen.getByRole('button', { name: /^Edit Note of Elm/ }));
  await user.type(field('Elm Street'), 'Use gate 2');
  await user.type(field('Search'), 'Oak');
  expect(screen.queryByRole('textbox', { name: 'Elm Street' })).toBeNull();
  expect(app.use(UnsavedWork).isEmpty).toBe(false);

  await user.clear(field('Search'));
  expect(field('Elm Street')).toHaveValue('Use gate 2');
});

test('Escape closes an untouched dialog at once, and asks before it drops what was typed', async () => {
  const { user, onClose } = openForm();

  await user.type(field('Name'), '{Escape}');
  expect(onClose).toHaveBeenCalledOnce();

  await user.type(field('Name'), 'Elm{Escape}');
  await user.click(button('Keep editing'));
  await user.type(await screen.findByRole('textbox', { name: 'Name' }), '{Escape}');
  expect(onClose).toHaveBeenCalledOnce();

  await user.click(button('Discard'));
  await waitFor(() => expect(onClose).toHaveBeenCalledTimes(2));
});

test.each([
  ['Day', '13/28', '12/28/2024', { day: '2024-12-28' }],
  ['Time', '7.45', '7:45', { time: '07:45' }],
  ['Tons', '21,5', '21.5', { tons: 21.5 }],
])('%s as "%s" stops the form until it is put right', async (name, wrong, right, sent) => {
  const { user, submit } = openForm();

  await user.type(field(name), `${wrong}{Enter}`);
  await user.click(button('Update'));
  await waitFor(() => expect(field(name)).toHaveFocus());
  expect(field(name)).toHaveValue(wrong);
  expect(field(name)).toBeInvalid();
  expect(submit).not.toHaveBeenCalled();

  await user.clear(field(name));
  await user.keyboard(`${right}{Enter}`);
  await waitFor(() => expect(submit).toHaveBeenCalledWith(expect.objectContaining(sent)));
});

test('text that cannot be read also stops a form that still waits for another field', async () => {
  const submit = vi.fn();
  let finishLookUp = () => {};

  const Site = observer(function Site() {
    const form = useForm({ model: useFormValues<{ tons: number | null }>({ tons: 8 }), submit });
    const lookUp = () => form.waitFor(fromPromise(() => new Promise<void>((done) => (finishLookUp = done))));

    return (
      <Form form={form}>
        <Btn onClick={lookUp}>Find</Btn>
        <NumberInput {...form.field('tons')} />
      </Form>
    );
  });
  const { user } = renderKit(<Site />);

  await user.click(button('Find'));
  await user.type(field('Tons'), ',5');
  await user.click(button('Update'));
  await act(async () => finishLookUp());
  expect(field('Tons')).toBeInvalid();
  expect(submit).not.toHaveBeenCalled();
});

test('a dialog without a form guards typing but not ticks, and applies nothing unreadable', async () => {
  const [onClose, apply] = [vi.fn(), vi.fn()];

  const Move = observer(function Move() {
    const values = useFormValues<{ isAll: boolean; days: number | null }>({ isAll: false, days: null });

    return (
      <Dialog title="Move" onClose={onClose} actions={<ApplyBtn onClick={apply}>Move</ApplyBtn>}>
        <Checkbox label="All" value={values.isAll} onChange={(isAll) => (values.isAll = isAll)} />
        <NumberInput label="Days" value={values.days} onChange={(days) => (values.days = days)} />
      </Dialog>
    );
  });
  const { user } = renderKit(<Move />);

  await user.click(screen.getByRole('checkbox'));
  await user.keyboard('{Escape}');
  expect(onClose).toHaveBeenCalledOnce();

  await user.type(field('Days'), '2,');
  await user.click(button('Move'));
  expect(apply).not.toHaveBeenCalled();

  await user.type(field('Days'), '{Backspace}{Escape}');
  expect(screen.getByRole('alertdialog')).toBeVisible();
  expect(onClose).toHaveBeenCalledOnce();
});

test('a button that saves all forms of a dialog waits until each of them can be read', async () => {
  const saveAll = vi.fn();

  const Sheet = observer(function Sheet({ label }: { label: string }) {
    const form = useForm({ model: useFormValues<{ hours: number | null }>({ hours: 8 }), submit: () => {} });
    return (
      <Form form={form} label={label}>
        <NumberInput {...form.field('hours', { label })} />
      </Form>
    );
  });
  const { user } = renderKit(
    <Dialog title="Sheets" onClose={() => {}} actions={<ApplyBtn onClick={saveAll}>Save All</ApplyBtn>}>
      <Sheet label="Ann" />
      <Sheet label="Bob" />
    </Dialog>,
  );

  await user.type(field('Bob'), ',5');
  await user.click(button('Save All'));
  expect(field('Bob')).toBeInvalid();
  expect(saveAll).not.toHaveBeenCalled();

  await user.clear(field('Bob'));
  await user.type(field('Bob'), '8.5');
  await user.click(button('Save All'));
  expect(saveAll).toHaveBeenCalledOnce();
});

test('a panel applies nothing while its text cannot be read', async () => {
  const apply = vi.fn();
  const { user } = renderKit(
    <ApplyScope>
      <NumberInput label="Days" value={2} onChange={() => {}} />
      <ApplyBtn onClick={apply}>Move</ApplyBtn>
    </ApplyScope>,
  );

  await user.type(field('Days'), ',5');
  await user.click(button('Move'));
  expect(apply).not.toHaveBeenCalled();

  await user.clear(field('Days'));
  await user.click(button('Move'));
  expect(apply).toHaveBeenCalledOnce();
});

test('a typed day is applied by a click that goes straight to a button which waits for it', async () => {
  const apply = vi.fn();

  const Move = observer(function Move() {
    const values = useFormValues<{ day: string | null }>({ day: null });

    return (
      <ApplyScope>
        <DateInput label="Day" value={values.day} onChange={(day) => (values.day = day)} />
        <ApplyBtn isDisabled={!values.day} onClick={() => apply(values.day)}>
          Move
        </ApplyBtn>
      </ApplyScope>
    );
  });
  const { user } = renderKit(<Move />);

  await user.type(field('Day'), '12/24/2026');
  await user.click(button('Move'));
  expect(apply).toHaveBeenCalledExactlyOnceWith('2026-12-24');
});

test('a typed day is saved by a long press on a phone, after which the browser reports no release', async () => {
  const { user, submit } = openForm();
  await user.type(field('Day'), '12/24/2026');

  // The tests' DOM does not know which button is pressed.
  const findPressed = vi.spyOn(document, 'querySelector').mockReturnValue(button('Update'));
  act(() => field('Day').blur());
  findPressed.mockRestore();
  act(() => button('Update').click());

  await waitFor(() => expect(submit).toHaveBeenCalledOnce());
  expect(submit.mock.calls[0]?.[0].day).toBe('2026-12-24');
});
