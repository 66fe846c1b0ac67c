import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { useCrewBoard } from '../board-context';
import { FOREMAN } from '../crew-board-screen';

/** Chooses the classification of the rows. The customers' own classifications come first. The others load when the list opens. */
export const ClassificationSelect = observer(function ClassificationSelect() {
  const { screen, rows } = useCrewBoard();
  const [isOpened, setOpened] = useState(false);

  const own = rows.classifications;
  const all = isOpened || rows.isForeignClassification ? rows.allClassifications : undefined;
  const others = (all?.value ?? []).filter(({ id }) => !own.some((each) => each.id === id));
  const optionOf = ({ id, name }: { id: string; name: string | null | undefined }) => ({
    value: id,
    label: name ?? 'Unnamed',
  });

  return (
    <Select<string>
      label="Crew"
      isLabelHidden
      className="w-52"
      isClearable
      blankLabel="Select"
      onOpen={() => setOpened(true)}
      options={[
        ...(screen.crewType === 'labor' ? [{ value: FOREMAN, label: 'All Foreman Types' }] : []),
        ...own.map(optionOf),
        ...(all?.isLoading
          ? [{ value: 'loading', label: 'Loading other classifications...', isDisabled: true }]
          : others.map((each) => ({ ...optionOf(each), group: 'All Classifications' }))),
      ]}
      value={screen.classification || null}
      onChange={(id) => screen.changeParam('classification', id)}
    />
  );
});
