import { sleep } from '@core/tasks/waits';
import { GroupedAccordion } from '@spare/selects/grouped-accordion';
import { ListPicker } from '@spare/selects/list-picker';
import { Btn } from '@ui/buttons/btn';
import { Specimen } from '@ui/gallery/specimen';
import { useValue } from '@ui/gallery/use-value';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { MultiSelect } from './multi-select';
import { idOptions } from './option';
import { RecordSelect } from './record-select';
import { Select } from './select';
import { useServerSearch } from './use-server-search';

const SHIFTS = [
  { value: 'day', label: 'Day' },
  { value: 'swing', label: 'Swing', isDisabled: true },
  { value: 'night', label: 'Night' },
];

const NORTH = { id: '1', companyName: 'Northline Aggregates' };
const RIVER = { id: '2', companyName: 'Riverbend Asphalt' };

const SITES = [
  { id: '1', name: 'North Yard', town: 'Elgin', supplier: NORTH },
  { id: '2', name: 'Elmore Quarry', town: 'Elmore', supplier: NORTH },
  { id: '3', name: 'Plant 4', town: 'Aurora', supplier: RIVER },
  { id: '4', name: 'Canal Street Plant', town: 'Joliet', supplier: RIVER },
  { id: '5', name: 'County Fill Site', town: 'Batavia', supplier: null },
];

type Site = (typeof SITES)[number];

const TRUCKS = Array.from({ length: 5000 }, (_, index) => ({
  value: index + 1,
  label: `Truck ${index + 1}`,
}));

export const Selects = observer(function Selects() {
  const [tags, setTags] = useState(['Paving', 'Milling', 'Patching']);
  const chosenTags = useValue<string[]>(['Paving', 'Milling']);

  const foundSites = useServerSearch(function* (text) {
    yield* sleep(400);
    return SITES.filter(({ name }) => name.toLowerCase().includes(text));
  });

  return (
    <Specimen title="Selects" layout="stack" className="items-start md:grid-cols-3">
      <Select label="Shift" options={SHIFTS} {...useValue('day')} />
      <Select
        label="Truck"
        hint="5,000 options."
        isClearable
        options={TRUCKS}
        {...useValue<number | null>(2400)}
      />
      <RecordSelect
        label="Material site"
        isClearable
        isSearchable
        records={SITES}
        labelOf="name"
        descriptionOf="town"
        {...useValue<Site | null>(null)}
      />
      <RecordSelect
        label="Start site"
        hint="Asks the server."
        labelOf="name"
        {...foundSites}
        {...useValue<Site | null>(null)}
      />
      <MultiSelect
        label="Tags"
        options={tags.map((tag) => ({ value: tag, label: tag }))}
        onCreate={(tag) => {
          setTags([...tags, tag]);
          chosenTags.onChange([...chosenTags.value, tag]);
        }}
        {...chosenTags}
      />
      <Select
        label="Planner"
        isRequired
        error="This field can't be blank"
        options={[]}
        {...useValue<string | null>(null)}
      />
      <Select label="Project" isLoading options={[]} {...useValue<string | null>(null)} />
      <Select label="Plant" isDisabled options={idOptions(SITES, 'name')} {...useValue('3')} />
    </Specimen>
  );
});

/** The benchmark for selects also uses this. */
export function LongLists() {
  const [options, setOptions] = useState<typeof TRUCKS>();
  const truck = useValue<number | null>(null);

  return (
    <Specimen title="A long list costs what a short one does" className="items-end">
      <Btn onClick={() => setOptions(TRUCKS.slice(0, 50))}>Show 50</Btn>
      <Btn onClick={() => setOptions(TRUCKS)}>Show 5,000</Btn>
      <Btn onClick={() => setOptions(undefined)}>Hide</Btn>
      {options && <Select label="Fleet" name="fleet" className="w-56" options={options} {...truck} />}
    </Specimen>
  );
}

export function Pickers() {
  const [chosen, setChosen] = useState(SITES.slice(0, 2));

  return (
    <Specimen title="List picker and grouped accordion" layout="stack">
      <ListPicker
        label="Approved sites"
        availableItems={SITES}
        chosenItems={chosen}
        labelOf="name"
        onAddItem={(site) => setChosen([...chosen, site])}
        onRemoveItem={(site) => setChosen(chosen.filter((other) => other !== site))}
      />
      <GroupedAccordion
        items={SITES}
        groupOf={(site) => site.supplier}
        labelOf={(supplier) => supplier.companyName}
        openGroupId="2"
      >
        {(site) => site.name}
      </GroupedAccordion>
    </Specimen>
  );
}
