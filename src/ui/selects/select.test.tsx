import { sleep } from '@core/tasks/waits';
import { range } from '@lib/lists/range';
import { GroupedAccordion } from '@spare/selects/grouped-accordion';
import { act, fireEvent, screen, waitFor } from '@testing-library/react';
import { renderKit } from '@testing/render-kit';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { describe, expect, it, vi } from 'vitest';
import { MultiSelect } from './multi-select';
import { idOptions } from './option';
import { OptionList } from './option-list';
import { groupedRows } from './option-rows';
import { RecordSelect } from './record-select';
import { Select } from './select';
import { toggleSelection } from './toggle-selection';
import { useServerSearch } from './use-server-search';

const SITES = [
  { id: '11', name: 'North Yard' },
  { id: '12', name: 'Plant 4' },
  { id: '13', name: 'Lenore Pit' },
];
const OPTIONS = idOptions(SITES, 'name');

const trigger = () => screen.getByRole('combobox', { name: 'Site' });
const listed = () => screen.queryAllByRole('option').map((option) => option.textContent);

describe('Select', () => {
  it('can be open at first, and says how many options match', async () => {
    const onOpen = vi.fn();
    const { user } = renderKit(
      <Select
        label="Site"
        isInitiallyOpen
        isSearchable
        options={OPTIONS}
        value={null}
        onChange={vi.fn()}
        onOpen={onOpen}
      />,
    );
    expect(listed()).toHaveLength(3);
    expect(onOpen).toHaveBeenCalled();

    await user.keyboard('nor');
    expect(screen.getByText('2 results')).toBeVisible();
  });

  it('chooses the option whose whole name was typed, although another match is above it', async () => {
    const onChange = vi.fn();
    const units = idOptions(
      ['Held Hour', 'Hour', 'Travel Hour'].map((name) => ({ id: name, name })),
      'name',
    );
    const { user } = renderKit(
      <Select label="Site" isSearchable options={units} value={null} onChange={onChange} />,
    );

    await user.click(trigger());
    await user.keyboard('hour{Enter}');
    expect(onChange).toHaveBeenCalledWith('Hour');
  });

  it('shows the choice whose id is given as a number, and searches anywhere in a name whatever the case', async () => {
    const onChange = vi.fn();
    const { user } = renderKit(
      <Select<string | number> label="Site" isSearchable options={OPTIONS} value={12} onChange={onChange} />,
    );
    expect(trigger()).toHaveTextContent('Plant 4');

    await user.click(trigger());
    await user.keyboard('NOR');
    expect(listed()).toEqual(['North Yard', 'Lenore Pit']);

    await user.keyboard('{ArrowDown}{Enter}');
    expect(onChange.mock.calls).toEqual([['13']]);
    expect(listed()).toEqual([]);
  });

  it.each([
    ['L', '13'],
    ['Plant', '12'],
    ['Lenore P', '13'],
    ['pit', '13'],
  ])('picks by %j, typed on a closed list that is too short for a search', async (text, id) => {
    const onChange = vi.fn();
    const { user } = renderKit(<Select label="Site" options={OPTIONS} value={null} onChange={onChange} />);

    await user.keyboard(`{Tab}${text}{Enter}`);
    expect(onChange.mock.calls).toEqual([[id]]);
  });

  it.each([
    ['{Tab}plant', true, '12'],
    ['{Tab}plant', false, '12'],
    ['{Tab}{ArrowDown}{ArrowDown}', false, '12'],
    ['{Tab}{ArrowDown}', false, undefined],
    ['{Tab}quarry', true, undefined],
    ['{Tab}plant{Backspace>5/}', true, undefined],
  ])('takes what %j has found when Tab goes on to the next field', async (keys, isSearchable, id) => {
    const onChange = vi.fn();
    const { user } = renderKit(
      <>
        <Select {...{ label: 'Site', options: OPTIONS, value: '11', isSearchable, onChange }} />
        <Select label="Truck" options={[]} value={null} onChange={vi.fn()} />
      </>,
    );

    await user.keyboard(`${keys}{Tab}`);
    expect(onChange.mock.calls).toEqual(id ? [[id]] : []);
    expect(listed()).toEqual([]);
    expect(screen.getByRole('combobox', { name: 'Truck' })).toHaveFocus();
  });

  it('keeps the highlighted option, and in view, when its list is refreshed while it is open', async () => {
    const props = { label: 'Site', value: null, onChange: vi.fn() };
    const { user, rerender } = renderKit(<Select {...props} options={OPTIONS} />);
    await user.click(trigger());
    await user.keyboard('{ArrowDown}');

    const added = range(20, 60).map((id) => ({ id: `${id}`, name: `Yard ${id}` }));
    rerender(<Select {...props} options={idOptions([...added, ...SITES], 'name')} />);
    expect(listed()).toContain('Plant 4');
    await user.keyboard('{Enter}');
    expect(props.onChange.mock.calls).toEqual([['12']]);
  });

  it('keeps the first match of a search when its list is refreshed before Enter', async () => {
    const props = { label: 'Site', value: null, onChange: vi.fn(), isSearchable: true };
    const { user, rerender } = renderKit(<Select {...props} options={OPTIONS} />);
    await user.click(trigger());
    await user.keyboard('yard');

    rerender(<Select {...props} options={idOptions([{ id: '10', name: 'Main Yard' }, ...SITES], 'name')} />);
    await user.keyboard('{Enter}');
    expect(props.onChange.mock.calls).toEqual([['11']]);
  });

  it('can be cleared only when it says so', async () => {
    const props = { label: 'Site', options: OPTIONS, value: '11', onChange: vi.fn() };
    const { user, rerender } = renderKit(<Select {...props} />);
    expect(screen.queryByRole('button', { name: 'Clear Site' })).toBeNull();

    rerender(<Select {...props} isClearable />);
    await user.click(screen.getByRole('button', { name: 'Clear Site' }));
    expect(props.onChange).toHaveBeenCalledWith(null);
  });

  it('picks an only option by itself, but neither one of two nor over a choice', () => {
    const props = { label: 'Site', picksOnlyOption: true, onChange: vi.fn() };
    const { rerender } = renderKit(<Select {...props} options={OPTIONS} value={null} />);
    rerender(<Select {...props} options={OPTIONS.slice(1, 2)} value="13" />);
    expect(props.onChange).not.toHaveBeenCalled();

    rerender(<Select {...props} options={OPTIONS.slice(0, 1)} value={null} />);
    expect(props.onChange.mock.calls).toEqual([['11']]);
  });

  it('offers to create only what is not there yet', async () => {
    const onCreate = vi.fn();
    const { user } = renderKit(
      <Select label="Site" options={OPTIONS} value={null} onChange={() => {}} onCreate={onCreate} />,
    );

    await user.click(trigger());
    await user.keyboard('plant 4');
    expect(listed()).toEqual(['Plant 4']);

    await user.keyboard('0{Enter}');
    expect(onCreate).toHaveBeenCalledWith('plant 40');
  });

  it('says that a name can be typed where there is nothing yet', async () => {
    const { user } = renderKit(
      <Select label="Site" options={[]} value={null} onChange={() => {}} onCreate={() => {}} />,
    );

    await user.click(trigger());
    expect(screen.getByText('Type a name to add one')).toBeVisible();
  });

  it('has the focus again once it has saved what was chosen, and is disabled meanwhile', async () => {
    let finish = () => {};
    function Saving() {
      const [isSaving, setIsSaving] = useState(false);
      finish = () => setIsSaving(false);

      return (
        <Select
          label="Site"
          options={OPTIONS}
          value={null}
          isDisabled={isSaving}
          onChange={() => setIsSaving(true)}
        />
      );
    }
    const { user } = renderKit(<Saving />);

    await user.click(trigger());
    await user.click(screen.getByRole('option', { name: 'Plant 4' }));
    expect(trigger()).toBeDisabled();
    act(() => finish());
    await waitFor(() => expect(trigger()).toHaveFocus());
  });

  it('draws a long list only round the chosen option', async () => {
    const options = Array.from({ length: 5000 }, (_, value) => ({ value, label: `Truck ${value}` }));
    const { user } = renderKit(<Select label="Site" options={options} value={4000} onChange={() => {}} />);

    await user.click(trigger());
    expect(listed()).toContain('Truck 4000');
    expect(listed().length).toBeLessThan(25);
  });
});

describe('a server search', () => {
  interface Props {
    find: (text: string, isSameText: boolean) => typeof SITES;
    onCreate?: () => void;
  }

  const SiteSearch = observer(function SiteSearch({ find, onCreate }: Props) {
    const search = useServerSearch(
      function* (text, isSameText) {
        yield* sleep(1);
        return find(text, isSameText);
      },
      { debounce: 200 },
    );

    return (
      <RecordSelect
        label="Site"
        labelOf="name"
        {...search}
        onCreate={onCreate}
        value={SITES[1]}
        onChange={() => {}}
      />
    );
  });

  it('loads everything on opening, nothing for a short text, and only the last text of a burst', async () => {
    const find = vi.fn((text: string, _isSameText: boolean) =>
      SITES.filter(({ name }) => name.toLowerCase().includes(text.toLowerCase())),
    );
    const { user } = renderKit(<SiteSearch find={find} />);
    expect(trigger()).toHaveTextContent('Plant 4');

    await user.click(trigger());
    await waitFor(() => expect(listed()).toHaveLength(3));
    await user.keyboard('{Escape}');
    await user.click(trigger());
    await waitFor(() => expect(find).toHaveBeenCalledTimes(2));

    await user.keyboard('NO');
    expect(screen.getByText('Type at least 3 characters')).toBeVisible();

    for (const value of ['NOR', 'NORT', 'NORTH'])
      fireEvent.change(screen.getByRole('combobox', { name: 'Search' }), { target: { value } });
    await waitFor(() => expect(listed()).toEqual(['North Yard']));
    expect(find.mock.calls).toEqual([
      ['', false],
      ['', true],
      ['NORTH', false],
    ]);
  });

  it.each([
    ['picks the only match once it is found, if Enter came before', { options: OPTIONS.slice(2) }, [['13']]],
    ['leaves it to the user to pick one of several', { options: OPTIONS.slice(1) }, []],
    ['does not pick another site for a new one', { options: OPTIONS.slice(2), onCreate: () => {} }, []],
    [
      'does not pick an option without the typed text',
      { options: [{ value: 'new', label: 'Add a site' }] },
      [],
    ],
  ])('%s', async (_, found, picks) => {
    const onPick = vi.fn();
    const list = { label: 'Site', options: OPTIONS, isSelected: () => false, onPick, onSearch: () => {} };
    const { user, rerender } = renderKit(<OptionList {...list} isLoading />);

    await user.keyboard('lenore{Enter}');
    expect(onPick).not.toHaveBeenCalled();

    rerender(<OptionList {...list} {...found} />);
    expect(onPick.mock.calls).toEqual(picks);
  });

  it('keeps what is typed before a list has loaded, also if Tab follows at once', async () => {
    const onPick = vi.fn();
    const list = { label: 'Site', isSelected: () => false, onPick };
    const { user, rerender } = renderKit(<OptionList {...list} options={[]} isLoading />);

    await user.keyboard('lenore{Tab}{Enter}');
    rerender(<OptionList {...list} options={OPTIONS} />);
    expect(onPick.mock.calls).toEqual([['13']]);
  });

  it('says why it failed, also beside the offer to create what it did not find', async () => {
    const find = () => {
      throw new Error('The server is away');
    };
    const { user } = renderKit(<SiteSearch find={find} onCreate={() => {}} />);

    await user.click(trigger());
    await user.keyboard('Plant 4');
    expect(await screen.findByRole('option', { name: 'Create “Plant 4”' })).toBeVisible();
    expect(screen.getByText('Search failed: The server is away')).toBeVisible();
  });
});

describe('MultiSelect', () => {
  it('toggles, selects all that the search left, selects none, and commits on closing', async () => {
    const onCommit = vi.fn();
    function Sites() {
      const [value, onChange] = useState(['12']);
      return <MultiSelect label="Site" isSearchable options={OPTIONS} {...{ value, onChange, onCommit }} />;
    }
    const { user } = renderKit(<Sites />);
    const selected = () =>
      screen.queryAllByRole('option', { selected: true }).map((option) => option.textContent);

    await user.click(trigger());
    await user.click(screen.getByRole('option', { name: 'North Yard' }));
    await user.click(screen.getByRole('option', { name: 'Plant 4' }));
    expect(selected()).toEqual(['North Yard']);

    await user.click(screen.getByRole('button', { name: 'Select none' }));
    expect(selected()).toEqual([]);

    await user.type(screen.getByRole('combobox', { name: 'Search' }), 'nor');
    await user.click(screen.getByRole('button', { name: 'Select all' }));
    expect(onCommit).not.toHaveBeenCalled();

    await user.keyboard('{Escape}');
    expect(trigger()).toHaveTextContent('North Yard, Lenore Pit');
    expect(onCommit).toHaveBeenCalledOnce();
  });

  it('takes one typed name after the other', async () => {
    function Sites() {
      const [value, onChange] = useState<string[]>([]);
      return <MultiSelect label="Site" isSearchable options={OPTIONS} {...{ value, onChange }} />;
    }
    const { user } = renderKit(<Sites />);

    await user.click(trigger());
    await user.keyboard('nor{Enter}plant{Enter}{Escape}');
    expect(trigger()).toHaveTextContent('North Yard, Plant 4');
  });

  it('drops the oldest choice past the limit, and leaves the given list alone', () => {
    expect(toggleSelection(Object.freeze(['planned', 'actual']), 'goal', 2)).toEqual(['actual', 'goal']);
  });
});

describe('groups', () => {
  it('gathers options under headings in first-seen order, after those without one', () => {
    const [a, b, c, d] = ['East', null, 'West', 'East'].map((group, value) => ({ value, label: '', group }));
    const options = [a, b, c, d].filter((option) => option !== undefined);

    expect(groupedRows(options)).toEqual([b, { heading: 'East' }, a, d, { heading: 'West' }, c]);
  });

  it('folds records without a related one under "Without Label"', () => {
    renderKit(
      <GroupedAccordion
        items={SITES}
        groupOf={({ id }) => (id === '12' ? null : { id: '1' })}
        labelOf={() => 'Northline'}
        openGroupId="1"
      >
        {(site) => site.name}
      </GroupedAccordion>,
    );

    expect(screen.getByRole('button', { expanded: true })).toHaveTextContent('Northline2');
    expect(screen.getByRole('button', { expanded: false })).toHaveTextContent('Without Label1');
  });
});
