import { type ErrorObject, errorObjectsOf, isGone } from '@core/errors/server-error';
import { tracked } from '@core/reactive/tracked';
import { Router } from '@core/router/router';
import { FailureReporter } from '@core/tasks/failure-reporter';
import type { Flow, Outcome, Run } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { all, allSettled, race, sleep, waitUntil } from '@core/tasks/waits';
import type { Rules } from '@core/validation/rule';
import { Validations, validationsOf } from '@core/validation/validations';
import { ViewState } from '@core/views/view-state';
import { isPerhapsSaved, PERHAPS_SAVED } from '@data/persistence/perhaps-saved';
import { toTheEnd } from '@data/persistence/to-the-end';
import { Tries } from '@data/persistence/tries';
import { PageRefresh } from '@data/polling/page-refresh';
import { isOvertaken } from '@data/store/overtaken';
import { Store } from '@data/store/store';
import { uniqBy } from '@lib/lists/uniq';
import { camelize } from '@lib/text/casing';
import { FlashMessages } from '@platform/flash/flash-messages';
import { TitleBar } from '@session/layout/title-bar';
import { ErrorDetails } from '@ui/errors/error-details';
import { reaction } from 'mobx';
import type { BoundField, FieldName } from './bound-field';
import { fieldLabel, withoutIdSuffix } from './field-label';
import { followUp } from './follow-up';
import { FormEntries } from './form-entries';
import { PageForms } from './page-forms';
import { finish, type Step } from './step';
import { changesIn } from './use-form-values';

/** The methods that a form calls if its model has them. Records have all of them. */
interface ModelAbilities {
  readonly isNew?: boolean;
  readonly isDeleted?: boolean;
  save?(): Step;
  rollback?(): void;
  /** Called after each successful submit. */
  settle?(): void;
}

export interface FormOptions<Model, Saved = unknown> {
  /** A record, or any object with observable fields. If it has `validations`, they must pass. */
  model: Model;
  /** Saves the model, by default with its own `save()`. `action` names the pressed button, if the form has several. */
  submit?: (model: Model, action: string | undefined) => Step<Saved>;
  /** Rules that hold only in this form, checked after the model's own. */
  rules?: (model: Model) => { [Name in keyof Model]?: Rules };
  /** Runs first, for example to ask the user. If it returns false, nothing is saved, and the form stays open. */
  beforeValidate?: (model: Model) => Step;
  /** The notice after a successful submit. */
  successMessage?: string;
  /** Runs only after a successful submit, and not once the form has gone. If it fails, the form still counts as saved. */
  afterSubmit?: (model: Model, saved: Saved, action: string | undefined) => Step;
  /**
   * Whether a submit creates a record. The button then reads "Create", and a double click must not create two. By default, the
   * model's own `isNew`.
   */
  isNew?: boolean;
  shouldValidateModel?: boolean;
  /** Labels for the list of errors, if no field gives one. Mostly for to-many relationships. */
  relationLabels?: Readonly<Record<string, string>>;
}

export interface FieldOptions<Model, Name extends keyof Model> {
  label?: string;
  /** Shows an error before the first submit too. */
  alwaysDisplayValidation?: boolean;
  /** If the user empties the text, null is saved. */
  blankAsNull?: null extends Model[Name] ? boolean : never;
}

export interface FormProblem {
  attribute: string;
  label: string;
  /** Missing if the error is in related records. Their own fields then show it. */
  message?: string;
}

/** Why the server refused the value of one field. */
interface FieldRefusal {
  attribute: string;
  message: string;
  error: ErrorObject;
}

/** A form of any model, for views that do not bind its fields. */
export type FormState = Omit<FormController<object>, 'props' | 'field'>;

const LEADING_KEY = /^([\w-]+) - /;

const DOUBLE_CLICK_MS = 500;

/** If an outside service does not respond, the user must still be able to save. */
const FIELD_WORK_TIMEOUT_MS = 5000;

export class FormController<Model extends object, Saved = unknown> extends ViewState<
  FormOptions<Model, Saved>
> {
  /** Errors show from the first attempt to submit until a successful one. */
  @tracked accessor isValidated = false;
  @tracked accessor serverErrors: readonly ErrorObject[] = [];

  /** The last submit has succeeded. What follows it may still be running. */
  @tracked private accessor isSaved = false;

  /** Whether the last submit began with a new record. */
  @tracked private accessor wasNew = false;

  /** The server's last refusal no longer applies to these fields. */
  @tracked private accessor fieldsChangedSinceRefusal: readonly string[] = [];

  /** The list of errors leaves these out. */
  @tracked private accessor errorsAtFields: readonly ErrorObject[] = [];

  /** The user's changes, also text that cannot be read. */
  readonly entries = new FormEntries(this.use(Store), () => this.model);

  private readonly runningFieldWork = new Set<Run<unknown>>();
  private readonly labels = new Map<string, string>();
  private formValidations: Validations | undefined;

  /**
   * Knows what earlier submits have created. If the model comes from `useFormValues`, each submit creates its records again,
   * because the model does not keep them.
   */
  private readonly tries = new Tries(!!changesIn(this.model));
  private sending: Run<unknown> | undefined;
  private pageTitle = '';

  override setUp(): void {
    const endShowing = this.use(Store).showIn(this.tries);
    // If the user leaves during a save, what the form showed still counts as seen until that save has ended.
    this.onDestroy(() => (this.sending ? this.sending.onFinish(endShowing) : endShowing()));
    this.onDestroy(
      reaction(
        () => this.model,
        () => this.entries.settle(),
      ),
    );
    this.onDestroy(() => !this.sending?.isRunning && this.tries.hasLost && this.warnOfLostSave());
  }

  get model(): Model {
    return this.props.model;
  }

  get isNew(): boolean {
    return this.props.isNew ?? this.abilities.isNew ?? false;
  }

  /** Like `isNew`, but still true while the form leads on to the page of the record that it has just created. */
  get isCreating(): boolean {
    return this.isSubmitting || !this.justCreatedTask.isIdle ? this.wasNew : this.isNew;
  }

  get hasUnsavedEntries(): boolean {
    return this.entries.hasChanges && !this.abilities.isDeleted;
  }

  get isSubmitting(): boolean {
    return this.submitTask.isRunning;
  }

  /** A submit is running and may still fail. */
  get isSaving(): boolean {
    return this.isSubmitting && !this.isSaved;
  }

  /** The reasons why the form cannot be sent: first texts that cannot be read, then broken rules. */
  get problems(): FormProblem[] {
    if (!this.isValidated) return [];

    const { unreadable } = this.entries;
    const isReadable = ({ attribute }: FormProblem) =>
      unreadable.every((text) => text.attribute !== attribute);

    return [...unreadable, ...this.brokenRules.filter(isReadable)];
  }

  /** The server's refusals that show under no field. They use the form's own labels. */
  get labelledErrors(): ErrorObject[] {
    const unplaced = this.serverErrors.filter((error) => !this.errorsAtFields.includes(error));

    return unplaced.map((error) => ({
      ...error,
      detail: error.detail.replace(/^([a-z][\w-]*) - /, (prefix, key: string) => {
        const label = this.labels.get(withoutIdSuffix(camelize(key)));
        return label ? `${label}: ` : prefix;
      }),
    }));
  }

  /** The first refusal of each field, such as "job-name - is too long". A colleague's change is a whole sentence. */
  get refusals(): FieldRefusal[] {
    const refusals = this.serverErrors.flatMap((error): FieldRefusal[] => {
      const isColleaguesChange = isOvertaken(error);
      const key = isColleaguesChange
        ? LEADING_KEY.exec(error.detail)?.[1]
        : error.source?.pointer?.split('/').at(-1);
      const message = error.detail.replace(LEADING_KEY, isColleaguesChange ? '' : 'This field ');

      return key ? [{ attribute: withoutIdSuffix(camelize(key)), message, error }] : [];
    });

    return uniqBy(refusals, 'attribute');
  }

  /**
   * Called by the view, because only the view knows which fields there are. If a refusal names records that are in the way, it
   * stays in the list of errors, which links to them.
   */
  readonly placeRefusals = (isShown: (refusal: FieldRefusal) => boolean): void => {
    this.errorsAtFields = this.refusals
      .filter((refusal) => isShown(refusal) && !this.use(ErrorDetails).of(refusal.error))
      .map(({ error }) => error);
  };

  private get brokenRules(): FormProblem[] {
    const declared = this.validationsFor(this.model);
    const attributes = new Set(declared.flatMap((validations) => validations.validatableAttributes));

    return [...attributes].flatMap((attribute): FormProblem[] => {
      const label = this.props.relationLabels?.[attribute] ?? this.labels.get(withoutIdSuffix(attribute));
      const problem = { attribute, label: label ?? fieldLabel(attribute) };
      const errors =
        declared.map((each) => each.attr(attribute)).find((check) => check.isInvalid)?.errors ?? [];
      const ownErrors = errors.filter((error) => error.attribute === attribute);

      if (errors.length > ownErrors.length) return [problem];
      return ownErrors.map(({ message }) => ({ ...problem, message }));
    });
  }

  /** Returns whether the form was saved. A second submit while one is under way is dropped. */
  readonly submitTask = task(this, { policy: 'drop' }, (action?: string) => this.validateAndSend(action));

  /**
   * Ignores a second press for a moment after a record was created, because it would create another. A fast server may respond
   * within a double click. On a slow connection, the form stays until the next page has loaded.
   */
  private readonly justCreatedTask = task(this, { policy: 'restartable' }, function* () {
    yield* sleep(DOUBLE_CLICK_MS);
    yield* waitUntil(() => !this.use(Router).pending);
  });

  readonly submit = (action?: string): void => {
    if (this.justCreatedTask.isIdle) this.submitTask.start(action);
  };

  /** Call this while a field is still finding its value. A submit then waits for it for a moment. */
  readonly waitFor = (work: Run<unknown>): void => {
    this.runningFieldWork.add(work);
    work.onFinish(() => this.runningFieldWork.delete(work));
  };

  /** Removes the unsaved changes from the record. A new record is removed as a whole. */
  readonly discard = (): void => {
    if (this.isSubmitting) return;

    this.abilities.rollback?.();
    this.entries.giveUp();
  };

  /** Binds an input to a field of the model: `<TextInput {...form.field('name')} />`. */
  field<Name extends FieldName<Model>>(
    name: Name,
    options: FieldOptions<Model, Name> = {},
  ): BoundField<Model[Name]> {
    return this.fieldOf(this.model, name, options);
  }

  /** Like `field`, also for a related record or a row that is edited in the same form. */
  fieldOf<Other extends object, Name extends FieldName<Other>>(
    model: Other,
    name: Name,
    { label = fieldLabel(name), alwaysDisplayValidation, blankAsNull }: FieldOptions<Other, Name> = {},
  ): BoundField<Other[Name]> {
    const checks = this.validationsFor(model).flatMap((each) => [
      each.attr(name),
      each.attr(withoutIdSuffix(name)),
    ]);
    const showsErrors = this.isValidated || alwaysDisplayValidation;

    // The server's refusals and the list of problems are only about the form's own model.
    const isOwn = Object.is(model, this.model);
    if (isOwn) this.labels.set(withoutIdSuffix(name), label);
    else this.entries.alsoEdits(model);
    const refusal = isOwn ? this.refusalOf(name) : undefined;

    return {
      name,
      label,
      value: model[name],
      error: (showsErrors ? checks.flatMap((check) => check.messages)[0] : undefined) ?? refusal,
      warning: checks.flatMap((check) => check.warningMessages)[0],
      isRequired: checks.some((check) => check.isRequired),
      isDisabled: this.isSubmitting,
      onChange: (value) => {
        if (refusal) this.fieldsChangedSinceRefusal = [...this.fieldsChangedSinceRefusal, name];
        if (Reflect.get(model, 'isDeleted') === true) return;

        this.justCreatedTask.cancelAll();
        Object.assign(model, { [name]: blankAsNull && value === '' ? null : value });
      },
    };
  }

  private validationsFor(model: object): Validations[] {
    const own = [validationsOf(model) ?? []].flat();
    if (model !== this.model || !this.props.rules) return own;

    if (this.formValidations?.model !== model) {
      this.formValidations = new Validations(model, () => this.props.rules?.(this.model) ?? {});
    }
    return [...own, this.formValidations];
  }

  private get abilities(): ModelAbilities {
    return this.model;
  }

  private *validateAndSend(action: string | undefined): Flow<boolean> {
    const { model, beforeValidate, shouldValidateModel = true } = this.props;
    this.wasNew = this.isNew;
    this.pageTitle = this.use(TitleBar).title;
    this.isSaved = false;
    this.serverErrors = [];
    this.fieldsChangedSinceRefusal = [];

    if (!this.entries.check()) {
      this.isValidated = true;
      return false;
    }

    // Wait only now. A form that is being submitted disables its fields, and they then report their texts.
    if (this.runningFieldWork.size > 0)
      yield* race([allSettled([...this.runningFieldWork]), sleep(FIELD_WORK_TIMEOUT_MS)]);

    try {
      if (shouldValidateModel) {
        if ((yield* finish(beforeValidate?.(model))) === false) return false;

        const verdicts = yield* all(this.validationsFor(model).map((each) => each.validate()));
        this.isValidated = true;
        if (verdicts.includes(false)) return false;
      }

      const sending = this.tries.run(() => toTheEnd(this, () => finish(this.submitOf(model, action))));
      this.sending = sending;
      sending.wait(this.reportFailureIfLeft);
      const saved = yield* sending;
      this.entries.settle();
      this.isSaved = true;
      // If the user has pressed a link meanwhile, that link decides which page comes next.
      yield* waitUntil(() => !this.use(PageForms).isBeingLeft(this));
      yield* followUp(this, () => {
        if (this.props.successMessage) this.use(FlashMessages).success(this.props.successMessage);
        return this.props.afterSubmit?.(model, saved, action);
      });
      this.abilities.settle?.();
      changesIn(model)?.settle();
      // After `settle`, the fields show what colleagues have changed, so the user has seen it.
      if (this.abilities.settle && !this.isDestroyed) this.use(Store).showIn(this.tries);
    } catch (failure) {
      this.serverErrors = errorObjectsOf(failure);
      if (isPerhapsSaved(failure)) this.use(PageRefresh).trigger();
      return false;
    }

    if (this.wasNew) this.justCreatedTask.start();
    this.isValidated = false;
    return true;
  }

  private readonly reportFailureIfLeft = (end: Outcome<unknown>): void => {
    if (end.state !== 'failed') return;

    if (this.isDestroyed || this.entries.isGivenUp) {
      // The user has left the page, and cannot see the failure in the form. So a notice shows it, with the title of the page.
      const label = `${this.tries.hasLost ? 'Perhaps not saved' : 'Not saved'}: ${this.pageTitle}`;
      this.use(FailureReporter).report(end.error, label);
    } else if (isGone(end.error)) {
      // A colleague has deleted the record. If the form is in its row, it now leaves the page together with the row.
      setTimeout(() => this.isDestroyed && this.use(FailureReporter).report(end.error, 'Not saved'));
    }
  };

  private warnOfLostSave(): void {
    this.use(FlashMessages).warning(`Your last save got no response. ${PERHAPS_SAVED}`);
  }

  private submitOf(model: Model, action: string | undefined): Step<Saved> {
    if (this.props.submit) return this.props.submit(model, action);
    if (!this.abilities.save) throw new Error('A form needs a `submit`, or a model that can save itself');

    // Without a `submit` nothing narrows `Saved`, which is then `unknown`.
    return this.abilities.save() as Step<Saved>;
  }

  private refusalOf(name: string): string | undefined {
    if (this.fieldsChangedSinceRefusal.includes(name)) return undefined;

    return this.refusals.find(({ attribute }) => attribute === withoutIdSuffix(name))?.message;
  }
}
