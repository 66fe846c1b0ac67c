import { Btn } from '@ui/buttons/btn';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { FormSection } from '@ui/forms/form-section';
import { useSaveShortcut } from '@ui/forms/use-save-shortcut';
import { observer } from 'mobx-react-lite';
import { useRef } from 'react';
import { FilterControl } from './filter-control';
import type { FilteredScreen } from './filtered-screen';

interface Props {
  screen: FilteredScreen;
  submitLabel?: string;
}

/** Every filter of a list as a form, whose "Go" leads to the list. */
export const SearchForm = observer(function SearchForm({ screen, submitLabel = 'Go' }: Props) {
  const element = useRef<HTMLFormElement>(null);
  useSaveShortcut(element, screen.search);

  return (
    <form
      ref={element}
      noValidate
      autoComplete="off"
      data-takes-shortcut
      className="grid grid-cols-1 gap-4"
      onSubmit={(event) => {
        event.preventDefault();
        screen.search();
      }}
    >
      <FormSection columns={2}>
        {screen.searchParams.map((name) => (
          <FilterControl key={name} {...{ screen, name }} place="form" />
        ))}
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
