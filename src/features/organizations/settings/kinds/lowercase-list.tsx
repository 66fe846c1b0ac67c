import { assign } from '@core/reactive/assign';
import { splitCommaList, without } from '@lib/lists/membership';
import { uniq } from '@lib/lists/uniq';
import { recipientsIn } from '@lib/text/recipients';
import { isEmailAddress } from '@records/users/contact-methods';
import { Btn } from '@ui/buttons/btn';
import { TextInput } from '@ui/inputs/text-input';
import { SettingForm } from '@ui/settings/setting-form';
import type { SettingEditorProps } from '@ui/settings/setting-option';
import type { RowParts } from '../tables/setting-row';

interface Staged {
  words: readonly string[];
  inputValue: string;
}

export const LOWERCASE_LIST: RowParts = { customEditComponent: EditLowercaseList };

/** The server may store them as a list, or as one text with commas. */
export const EMAIL_ADDRESSES: RowParts = {
  customEditComponent: (props: SettingEditorProps<string | readonly string[]>) => (
    <EditLowercaseList
      {...props}
      value={recipientsIn([props.value ?? []].flat().join())}
      problemOf={(text) => (isEmailAddress(text) ? null : `“${text}” is not an email address.`)}
    />
  ),
};

/** Returns the words of the list and of the input, without empty ones and duplicates. People also type several with commas. */
function wordsOf({ words, inputValue }: Staged): string[] {
  const typed = splitCommaList(inputValue.toLowerCase()).map((word) => word.trim());
  return uniq([...words, ...typed].filter(Boolean));
}

interface EditLowercaseListProps extends SettingEditorProps<readonly string[]> {
  /** Returns why an entry cannot be saved. */
  problemOf?: (word: string) => string | null;
}

function EditLowercaseList({ problemOf = () => null, ...props }: EditLowercaseListProps) {
  return (
    <SettingForm<Staged>
      editor={props}
      problemOf={(staged) => wordsOf(staged).map(problemOf).find(Boolean)}
      initial={{ words: uniq(props.value ?? []), inputValue: '' }}
      toValues={(staged) => ({ [props.attribute]: wordsOf(staged) })}
    >
      {(form) => {
        const staged = form.model;

        return (
          <>
            <div className="flex flex-wrap gap-1.5 empty:hidden">
              {staged.words.map((word) => (
                <Btn
                  key={word}
                  size="sm"
                  icon="times"
                  aria-label={`Remove ${word}`}
                  className="max-w-full"
                  onClick={() => (staged.words = without(staged.words, word))}
                >
                  {word}
                </Btn>
              ))}
            </div>

            <div className="flex gap-2">
              <TextInput
                {...form.field('inputValue', { label: 'New entry' })}
                placeholder="New entry"
                isLabelHidden
                takesFocus
                className="grow"
              />
              <Btn icon="plus" onClick={() => assign(staged, { words: wordsOf(staged), inputValue: '' })}>
                Add
              </Btn>
            </div>
          </>
        );
      }}
    </SettingForm>
  );
}
