import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { fromPromise } from '@core/tasks/waits';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { saveValidValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { formatRule } from '@records/ticket-exports/organization-formatter';
import { draftOf } from '@ui/forms/draft';
import type { Formatter, FormatterType } from './use-formatters';

export interface FormatterFormProps {
  formatter?: Formatter;
  organization: RecordOf<'broker'>;
  formatterType: FormatterType;
}

const FIRST_FUNCTION = [
  'function format(line_items) ',
  '{ ',
  '\treturn { code: 200, data: {file_body: JSON.stringify(line_items)}}; ',
  '}',
].join('\n');

const LAYOUT = { indent_size: 2, space_in_empty_paren: true, max_preserve_newlines: -1 };

export class OrganizationFormatterForm extends draftOf(
  'organization-formatter',
  ['description', 'formatterFunction', 'status', 'isLibrary'],
  {
    from: ({ formatter }: FormatterFormProps) =>
      formatter ?? { formatterFunction: FIRST_FUNCTION, status: 'active' as const },
  },
) {
  readonly isNew = !this.props.formatter;

  readonly validations: Validations = validations(this, () => ({
    description: validates.presence({ message: 'Must be present' }),
    formatterFunction: [
      validates.presence({ message: 'Must be present' }),
      !this.isSameCode && formatRule(this),
    ],
    status: validates.presence({ message: 'Status must be selected' }),
  }));

  /**
   * Whether the code is as it was stored. Then it is not checked. Otherwise, an old formatter without the function `format` could not
   * be renamed or switched off.
   */
  private get isSameCode(): boolean {
    const { formatter } = this.props;

    return (
      !!formatter &&
      formatter.formatterFunction === this.formatterFunction &&
      formatter.isLibrary === this.isLibrary
    );
  }

  readonly beautifyCodeTask = task(this, { policy: 'drop' }, function* (): Flow {
    const { default: beautify } = yield* fromPromise(() => import('js-beautify'));

    this.formatterFunction = beautify.js(this.formatterFunction ?? '', LAYOUT);
  });

  *save(): Flow<Formatter> {
    const { organization, formatterType } = this.props;
    const formatter =
      this.props.formatter ??
      this.use(Store).create('organization-formatter', { organization, formatterType });

    return yield* saveValidValues(formatter, this.changesTo(formatter));
  }
}
