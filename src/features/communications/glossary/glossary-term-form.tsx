import { useService } from '@core/services/use-service';
import { validates } from '@core/validation/validates';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { uniq } from '@lib/lists/uniq';
import type { GlossaryTerm } from '@records/content/glossary-term';
import { Btn } from '@ui/buttons/btn';
import { FormDialog } from '@ui/forms/form-dialog';
import { useForm } from '@ui/forms/use-form';
import { editsOf, useFormValues } from '@ui/forms/use-form-values';
import { TextArea } from '@ui/inputs/text-area';
import { TextInput } from '@ui/inputs/text-input';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { observer } from 'mobx-react-lite';

interface Props {
  glossaryTerm?: GlossaryTerm;
  /** The name of a new term at first. */
  term?: string;
  afterSave?: (saved: GlossaryTerm) => void;
  onClose: () => void;
}

export const GlossaryTermForm = observer(function GlossaryTermForm(props: Props) {
  const { glossaryTerm, term, afterSave, onClose } = props;
  const store = useService(Store);
  const suggestions = uniq(glossaryTerm?.definitionSuggestions ?? []);

  const form = useForm({
    model: useFormValues({
      term: glossaryTerm?.term ?? term ?? '',
      definition: glossaryTerm?.definition ?? '',
    }),
    rules: () => ({ term: validates.presence() }),
    isNew: !glossaryTerm,
    submit: (values) =>
      saveValues(glossaryTerm ?? store.create('glossary-term'), editsOf(values, glossaryTerm)),
    afterSubmit(_values, saved) {
      afterSave?.(saved);
      onClose();
    },
  });

  return (
    <FormDialog
      form={form}
      title={glossaryTerm ? 'Edit Glossary Term' : 'New Glossary Term'}
      onClose={onClose}
    >
      <TextInput {...form.field('term')} takesFocus />
      <TextArea {...form.field('definition')} rows={4} />
      {suggestions.length > 0 && (
        <List aria-label="Suggested definitions" size="sm" isInset>
          {suggestions.map((suggestion) => (
            <ListItem
              key={suggestion}
              leading={
                <Btn
                  size="sm"
                  variant="ghost"
                  icon="magic"
                  aria-label={`Take "${suggestion}"`}
                  tooltip="Take this definition"
                  onClick={() => (form.model.definition = suggestion)}
                />
              }
            >
              {suggestion}
            </ListItem>
          ))}
        </List>
      )}
    </FormDialog>
  );
});
