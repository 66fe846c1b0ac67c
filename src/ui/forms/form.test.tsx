import { ServerError } from '@core/errors/server-error';
import { tracked } from '@core/reactive/tracked';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { fromPromise } from '@core/tasks/waits';
import { validates } from '@core/validation/validates';
import { validations } from '@core/validation/validations';
import { useViewState } from '@core/views/use-view-state';
import { ViewState } from '@core/views/view-state';
import { perhapsSaved } from '@data/persistence/perhaps-saved';
import { FlashMessages } from '@platform/flash/flash-messages';
import { actionLabel } from '@spare/forms/action-label';
import { FormRow, FormRowGroup } from '@spare/forms/form-rows';
import { act, fireEvent, screen, waitFor } from '@testing-library/react';
import { press } from '@testing/press';
import { renderKit } from '@testing/render-kit';
import { TimeInput } from '@ui/dates/time-input';
import { TextInput } from '@ui/inputs/text-input';
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import { describe, expect, it, vi } from 'vitest';
import { Form } from './form';
import type { FormOptions } from './form-controller';
import type { Step } from './step';
import { SubmitButton } from './submit-button';
import { useForm } from './use-form';

class Crew {
  @tracked accessor jobName: string | null = 'Route 9';
  @tracked accessor startAt = new Date('2024-05-01T06:00Z');
  @tracked accessor crewMembers: Crew[] = [];
  isNew = true;
  isDeleted = false;

  readonly save = vi.fn<() => Step>();
  readonly rollback = vi.fn();

  readonly validations = validations(this, () => ({
    jobName: validates.presence(),
    crewMembers: validates.hasMany(),
  }));
}

/** Fields that several forms share are bound through `fieldOf`, also to the form's own model. */
const SharedFields = observer(function SharedFields(options: FormOptions<Crew>) {
  const form = useForm(options);

  return (
    <Form form={form}>
      <TextInput {...form.fieldOf(options.model, 'jobName', { label: 'Road' })} />
    </Form>
  );
});

const CrewForm = observer(function CrewForm({
  label,
  notice,
  ...options
}: FormOptions<Crew> & { label?: string; notice?: string }) {
  const form = useForm(options);

  return (
    <Form
      form={form}
      onCancel={() => {}}
      secondaryActions={<SubmitButton form={form} action="approve" submitLabel="Approve" />}
    >
      {notice && <p role="alert">{notice}</p>}
      <TextInput {...form.field('jobName', { label, blankAsNull: true })} />
      <TimeInput {...form.field('startAt')} timeZoneId="utc" />
    </Form>
  );
});

const failWith = (failure: Error) => (): never => {
  throw failure;
};

function renderCrew(options: Partial<FormOptions<Crew>> & { notice?: string } = {}, beside?: ReactNode) {
  const crew = options.model ?? new Crew();
  const view = renderKit(
    <>
      <CrewForm model={crew} {...options} />
      {beside}
    </>,
  );

  return { ...view, crew, name: screen.getByLabelText('Job name') };
}

function slowSave(crew: Crew) {
  let respond = () => {};
  crew.save.mockImplementation(() => fromPromise(() => new Promise<void>((resolve) => (respond = resolve))));
  return () => respond();
}

const button = (name: string) => screen.getByRole('button', { name });

describe('validation', () => {
  it('shows errors only after an attempt, sends nothing, and follows the correction', async () => {
    const { user, crew, name } = renderCrew();

    await user.clear(name);
    expect(crew.jobName).toBeNull();
    expect(name).toBeRequired();
    expect(name).not.toBeInvalid();

    await user.click(button('Create'));
    expect(name).toHaveAccessibleDescription("This field can't be blank");
    expect(screen.getByRole('alert')).toHaveTextContent("Job name can't be blank");
    expect(name).toHaveFocus();
    expect(crew.save).not.toHaveBeenCalled();

    await user.keyboard('R');
    expect(screen.queryByRole('alert')).toBeNull();
  });

  it("calls a field by its label also where shared fields bind the form's own model", async () => {
    const model = Object.assign(new Crew(), { jobName: '' });
    const { user } = renderKit(<SharedFields model={model} />);

    await user.click(button('Create'));
    expect(screen.getByRole('alert')).toHaveTextContent(/^Road can't be blank$/);
  });

  it('lists faulty related records under one label, not by their own messages', async () => {
    const model = new Crew();
    model.crewMembers = [Object.assign(new Crew(), { jobName: '' })];
    const { user, name } = renderCrew({ model, relationLabels: { crewMembers: 'People' } });

    await user.click(button('Create'));
    expect(screen.getByRole('alert')).toHaveTextContent(/^People: some entries need attention$/);
    expect(name).not.toBeInvalid();
  });

  it("holds to the form's own rules too, after the model's", async () => {
    const { user, crew, name } = renderCrew({
      rules: () => ({ jobName: validates.inline(() => 'Not in this form') }),
    });

    await user.click(button('Create'));
    expect(name).toHaveAccessibleDescription('Not in this form');
    expect(crew.save).not.toHaveBeenCalled();

    await user.clear(name);
    expect(screen.getByRole('alert')).toHaveTextContent(/^Job name can't be blank$/);
  });

  it.each([
    ['is turned off', { shouldValidateModel: false }],
    ['follows a step that mends the model', { beforeValidate: (crew: Crew) => (crew.jobName = 'Unnamed') }],
  ])('lets a blank through when it %s', async (_, options) => {
    const { user, crew, name } = renderCrew(options);

    await user.clear(name);
    await user.click(button('Create'));
    expect(crew.save).toHaveBeenCalledOnce();
  });
});

describe('submitting', () => {
  it('begins at once if its button presses itself', () => {
    const AtOnce = observer(function AtOnce({ crew }: { crew: Crew }) {
      return <SubmitButton form={useForm({ model: crew })} clickOnInit />;
    });
    const crew = new Crew();

    renderKit(<AtOnce crew={crew} />);
    expect(crew.save).toHaveBeenCalledOnce();
  });

  it('can be called off while its button counts down', async () => {
    const Later = observer(function Later({ crew }: { crew: Crew }) {
      return <SubmitButton form={useForm({ model: crew })} isCancellable waitFor={50} />;
    });
    const crew = new Crew();
    renderKit(<Later crew={crew} />);
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval'] });

    press('Create');
    press('Cancel (1)');
    press('Create');
    await act(() => vi.advanceTimersByTimeAsync(49));
    expect(crew.save).not.toHaveBeenCalled();

    await act(() => vi.advanceTimersByTimeAsync(1));
    expect(crew.save).toHaveBeenCalledOnce();
  });

  it('stays open and sends nothing if the step before it returns false', async () => {
    const [beforeValidate, afterSubmit] = [vi.fn(() => false), vi.fn()];
    const { user, crew } = renderCrew({ beforeValidate, afterSubmit });

    await user.click(button('Create'));
    expect([crew.save, afterSubmit].map(({ mock }) => mock.calls)).toEqual([[], []]);

    beforeValidate.mockReturnValue(true);
    await user.click(button('Create'));
    expect(afterSubmit).toHaveBeenCalledOnce();
  });

  it.each([
    { isNew: true, label: 'Create', submittingLabel: 'Creating' },
    { isNew: false, label: 'Update', submittingLabel: 'Updating' },
  ])('saves once however often "$label" is pressed', async ({ isNew, label, submittingLabel }) => {
    const afterSubmit = vi.fn();
    const { user, crew, name } = renderCrew({ isNew, afterSubmit });
    const respond = slowSave(crew);

    await user.dblClick(button(label));
    await user.keyboard('{Control>}s{/Control}');
    expect(screen.getByText(submittingLabel)).toBeVisible();
    expect(name).toBeDisabled();
    expect(afterSubmit).not.toHaveBeenCalled();

    respond();
    await waitFor(() => expect(afterSubmit).toHaveBeenCalledOnce());
    expect(crew.save).toHaveBeenCalledOnce();
  });

  it('creates once on a double click that the server outruns, and updates after a change', async () => {
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
    const { crew, name } = renderCrew();
    crew.save.mockImplementation(() => {
      crew.isNew = false;
    });

    fireEvent.click(button('Create'));
    fireEvent.click(button('Create'));
    expect(crew.save).toHaveBeenCalledOnce();

    fireEvent.change(name, { target: { value: 'Route 10' } });
    fireEvent.click(button('Update'));
    expect(crew.save).toHaveBeenCalledTimes(2);
  });

  const taken = {
    status: '422',
    detail: 'job-name - is taken',
    source: { pointer: '/data/attributes/job-name' },
  };

  it("keeps what was typed and shows the server's words when the save fails", async () => {
    const submit = failWith(new ServerError([taken]));
    const afterSubmit = vi.fn();
    const { user, name } = renderCrew({ submit, afterSubmit });

    await user.type(name, '0{Enter}');
    await waitFor(() => expect(name).toHaveAccessibleDescription('This field is taken'));
    expect(name).toHaveValue('Route 90');
    expect(name).toHaveFocus();
    // The error shows only under its field, and not in a second place.
    expect(screen.queryByRole('alert')).toBeNull();
    expect(afterSubmit).not.toHaveBeenCalled();

    await user.type(name, '1');
    expect(name).not.toBeInvalid();
  });

  it("lists what no field says, and calls a refused field by the form's own label", async () => {
    const crew = new Crew();
    const further = { ...taken, detail: 'job-name - is too long' };
    const absent = {
      ...taken,
      detail: 'job-number - is taken',
      source: { pointer: '/data/attributes/job-number' },
    };
    crew.save.mockImplementation(failWith(new ServerError([taken, further, absent])));
    const { user } = renderKit(<CrewForm model={crew} label="Street" />);

    await user.click(button('Create'));
    expect(await screen.findByRole('alert')).toHaveTextContent(/^Street: is too longJob number: is taken$/);
  });

  it('brings its own refusal into view, whatever other alerts its fields show', async () => {
    const { user, crew } = renderCrew({ notice: 'The photo could not be uploaded' });
    const scrolled = vi.spyOn(Element.prototype, 'scrollIntoView');
    crew.save.mockImplementation(failWith(new ServerError([{ detail: 'No connection' }])));

    await user.click(button('Create'));
    await waitFor(() => expect(scrolled).toHaveBeenCalled());
    expect(scrolled.mock.contexts).toEqual([screen.getByText('No connection').closest('[role=alert]')]);
  });

  it('says that a new record may have been saved when no response came and nothing identifies it', async () => {
    const { user, crew } = renderCrew();
    crew.save.mockImplementation(failWith(perhapsSaved(new ServerError([{ detail: 'No response.' }]))));

    await user.click(button('Create'));
    await screen.findByText(/^No response\. It may have been saved all the same/);
  });

  it('shows the message of a failure that has no error list', async () => {
    const { user } = renderCrew({ submit: failWith(new Error('No such screen')) });

    await user.click(button('Create'));
    expect(await screen.findByRole('alert')).toHaveTextContent('No such screen');
  });

  it('counts as saved although what follows the save fails', async () => {
    const failure = new ServerError([{ detail: 'No connection' }]);
    const { user, app } = renderCrew({ afterSubmit: failWith(failure) });

    await user.click(button('Create'));
    await waitFor(() =>
      expect(app.use(FlashMessages).queue).toMatchObject([{ type: 'warning', message: 'No connection' }]),
    );
    expect(screen.queryByRole('alert')).toBeNull();
  });

  it('tells which button was pressed', async () => {
    const submit = vi.fn();
    const { user, crew } = renderCrew({ submit });

    await user.click(button('Approve'));
    expect(submit).toHaveBeenCalledWith(crew, 'approve');
  });

  it('does not go on once the form has gone', async () => {
    const afterSubmit = vi.fn();
    const { user, crew, unmount } = renderCrew({ afterSubmit });
    const respond = slowSave(crew);

    await user.click(button('Create'));
    unmount();
    respond();
    await new Promise((resolve) => setTimeout(resolve));
    expect(afterSubmit).not.toHaveBeenCalled();
  });

  it('takes every step of a submit although the form has gone, those of its own tasks too', async () => {
    const sent: string[] = [];
    let respond = () => {};

    class Sheet extends ViewState {
      readonly sendTask = task(this, { policy: 'enqueue' }, function* (row: string): Flow {
        yield* fromPromise(() => new Promise<void>((resolve) => (respond = resolve)));
        sent.push(row);
      });

      *save(): Flow {
        for (const row of ['first', 'second']) yield* this.sendTask.perform(row);
      }
    }

    const SheetForm = observer(function FormOfSheet(): ReactNode {
      return <Form form={useForm({ model: useViewState(Sheet, {}) })}>{null}</Form>;
    });
    const { user, unmount } = renderKit(<SheetForm />);

    await user.click(button('Update'));
    unmount();
    for (const count of [1, 2]) {
      respond();
      await waitFor(() => expect(sent).toHaveLength(count));
    }
  });

  it('on Ctrl+S sends only the form being typed in, with a time that was still being typed', async () => {
    const [other, sent] = [new Crew(), vi.fn()];
    const { user } = renderCrew(
      { submit: (crew) => sent(crew.startAt) },
      <CrewForm model={other} label="Other" />,
    );

    await user.clear(screen.getAllByLabelText('Start at')[0] ?? document.body);
    await user.keyboard('7:30{Control>}s{/Control}');

    expect(sent.mock.calls).toEqual([[new Date('2024-05-01T07:30Z')]]);
    expect(other.save).not.toHaveBeenCalled();
  });
});

it('writes nothing to a deleted record, and rolls back on Cancel', async () => {
  const { user, crew, name } = renderCrew();
  crew.isDeleted = true;

  await user.type(name, 'x');
  expect(crew.jobName).toBe('Route 9');

  await user.click(button('Cancel'));
  expect(crew.rollback).toHaveBeenCalledOnce();
});

it.each([
  ['tr', 'AB'],
  ['TRUCK', 'AB'],
  ['notes', 'B'],
])('narrows rows by the search %j', (searchText, shown) => {
  const { container } = renderKit(
    <FormRowGroup searchText={searchText}>
      <FormRow keywords={['Default Trucker']}>A</FormRow>
      <FormRow>B</FormRow>
    </FormRowGroup>,
  );

  expect(container.textContent).toBe(shown);
});

it.each([
  ['plans.edit', 'Save'],
  ['plans.edit.index', 'Save'],
  ['plans.new', 'Save'],
  ['plans.search', 'Go'],
  ['plans.index', undefined],
  [undefined, ''],
])('labels the main action of %s %j', (routeName, label) => {
  expect(actionLabel(routeName)).toBe(label);
});
