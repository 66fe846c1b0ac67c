import { Btn } from '@ui/buttons/btn';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { FormSection } from '@ui/forms/form-section';
import { revealField } from '@ui/forms/reveal-field';
import { useSaveShortcut } from '@ui/forms/use-save-shortcut';
import { Entries, EntriesContext } from '@ui/inputs/entries';
import { observer } from 'mobx-react-lite';
import { useRef, useState } from 'react';
import { FilterControl } from './filter-control';
import type { FilteredScreen } from './filtered-screen';

interface Props {
  screen: FilteredScreen;
  submitLabel?: string;
}

/** Shows all filters of a list as a form. "Go" opens the list. */
export const SearchForm = observer(function SearchForm({ screen, submitLabel = 'Go' }: Props) {
  const element = useRef<HTMLFormElement>(null);
  const [entries] = useState(() => new Entries());
  useSaveShortcut(element, search);

  function search() {
    if (entries.check()) return screen.search();
    entries.unreadable.some(({ attribute }) => revealField(element.current, attribute));
  }

  return (
    <form
      ref={element}
      noValidate
      autoComplete="off"
      data-takes-shortcut
      className="grid grid-cols-1 gap-4"
      onSubmit={(event) => {
        event.preventDefault();
        search();
      }}
    >
      <FormSection columns={2}>
        <EntriesContext value={entries}>
          {screen.searchParams.map((name) => (
            <FilterControl key={name} {...{ screen, name }} place="form" />
          ))}
        </EntriesContext>
      </FormSection>

      <div className="flex justify-end gap-2 max-sm:flex-col-reverse">
        <Btn variant="ghost" className="sm:mr-auto" onClick={screen.reset}>
          Reset
        </Btn>
        <BtnLinkTo to={screen.indexRouteName}>Cancel</BtnLinkTo>
        <Btn variant="primary" type="submit">
          {submitLabel}
        </Btn>
      </div>
    </form>
  );
});
