import { Device } from '@platform/shell/device';
import { fireEvent, screen, waitFor } from '@testing-library/react';
import { renderKit } from '@testing/render-kit';
import { type ReactNode, useState } from 'react';
import { describe, expect, it, vi } from 'vitest';
import { HoursMinutesInput } from './hours-minutes-input';
import { NumberInput } from './number-input';
import { readTypedNumber } from './read-typed-number';
import { SearchInput } from './search-input';
import { TextInput } from './text-input';
import { YesNoInput } from './yes-no-input';

type NumberField = { label: string; value: number | null; onChange: (value: number | null) => void };

function renderNumber(initial: number | null, view: (field: NumberField) => ReactNode) {
  const reported: (number | null)[] = [];

  function Holder() {
    const [value, setValue] = useState(initial);
    const onChange = (changed: number | null) => {
      reported.push(changed);
      setValue(changed);
    };
    return view({ label: 'Tons', value, onChange });
  }

  return { ...renderKit(<Holder />), reported };
}

describe('numbers', () => {
  it.each([
    ['1,250.5', 1250.5],
    ['-.5', -0.5],
    ['3.', 3],
    [' ', null],
    ['-', undefined],
    ['1,5', undefined],
    ['1.2.3', undefined],
  ])('reads %j as %s', (text, number) => {
    expect(readTypedNumber(text)).toBe(number);
  });

  it.each([
    ['21,4', 21.4],
    ['0,125', 0.125],
    ['1250,125', 1250.125],
    ['1,250', undefined],
    ['1,250.5', 1250.5],
    ['1,2,3', undefined],
  ])('reads %j as %s on a phone whose number pad has a comma', (text, number) => {
    expect(readTypedNumber(text, true)).toBe(number);
  });

  it('keeps a half-typed number as typed, and reports only whole ones', async () => {
    const { user, reported } = renderNumber(7, (field) => <NumberInput {...field} />);

    await user.clear(screen.getByLabelText('Tons'));
    await user.keyboard('-1.05');

    expect(screen.getByLabelText('Tons')).toHaveValue('-1.05');
    expect(reported).toEqual([null, 7, -1, -1, -1, -1.05]);
  });

  it('reads the whole number that is typed where only its whole part counts, and then shows that', async () => {
    const { user, reported } = renderNumber(null, ({ value, ...field }) => (
      <NumberInput {...field} value={value && Math.trunc(value)} />
    ));

    await user.type(screen.getByLabelText('Tons'), '7.25');
    expect(screen.getByLabelText('Tons')).toHaveValue('7.25');
    expect(reported.at(-1)).toBe(7.25);

    await user.tab();
    expect(screen.getByLabelText('Tons')).toHaveValue('7');
  });

  it('asks which number is meant where a comma may be either sign, and reports neither before', async () => {
    const { app, user, reported } = renderNumber(7, (field) => <NumberInput {...field} />);
    Object.assign(app.use(Device), { hasDecimalComma: true });

    await user.clear(screen.getByLabelText('Tons'));
    await user.keyboard('21,456{Tab}');
    expect(screen.getByLabelText('Tons')).toHaveAccessibleDescription(/^Which number do you mean/);
    expect(reported.at(-1)).toBe(7);

    await user.click(screen.getByRole('button', { name: '21.456' }));
    expect(screen.getByLabelText('Tons')).toHaveValue('21.456');
    expect(reported.at(-1)).toBe(21.456);
    expect(screen.queryByRole('button', { name: '21456' })).toBeNull();
  });

  it('reads a price that is typed with its sign', async () => {
    const { user, reported } = renderNumber(null, (field) => <NumberInput {...field} prefix="$" />);

    await user.type(screen.getByLabelText('Tons'), '$1,250.5');

    expect(reported.at(-1)).toBe(1250.5);
    expect(screen.queryByText(/Enter a number/)).toBeNull();
  });

  it.each(['21,5', '1/2', '7:30'])(
    'keeps %s with an error, and takes back the digits that it began with',
    async (text) => {
      const { user, reported } = renderNumber(9, (field) => <NumberInput {...field} />);

      await user.tripleClick(screen.getByLabelText('Tons'));
      await user.keyboard(`${text}{Tab}`);

      expect(screen.getByLabelText('Tons')).toHaveValue(text);
      expect(screen.getByLabelText('Tons')).toHaveAccessibleDescription('Enter a number, such as 21.5');
      expect(reported.at(-1)).toBe(9);
    },
  );

  it('can report a blank as zero, without writing it into the field', async () => {
    const { user, reported } = renderNumber(7, (field) => <NumberInput {...field} blankAsZero />);

    await user.clear(screen.getByLabelText('Tons'));
    expect(screen.getByLabelText('Tons')).toHaveValue('');
    expect(reported).toEqual([0]);
  });

  it('shows a duration both ways, and takes what is entered to two places before converting it', async () => {
    const { user, reported } = renderNumber(90, (field) => <HoursMinutesInput {...field} unit="minutes" />);
    expect(screen.getByLabelText('Hours')).toHaveValue('1.5');

    await user.clear(screen.getByLabelText('Hours'));
    await user.keyboard('1.333');
    expect(reported.at(-1)).toBe(1.33 * 60);
    expect(screen.getByLabelText('Minutes')).toHaveValue('79.8');
  });
});

it('offers Default, Yes and No, and reports Default as null', async () => {
  const onChange = vi.fn();
  const { user } = renderKit(<YesNoInput label="Tracks" isClearable value={false} onChange={onChange} />);
  expect(screen.getAllByRole('radio').map((radio) => radio.textContent)).toEqual(['Default', 'Yes', 'No']);

  await user.click(screen.getByText('Default'));
  expect(onChange.mock.calls).toEqual([[null]]);
});

it('says beside Yes and No what is wrong with the answer', () => {
  renderKit(<YesNoInput label="Tracks" value={null} error="Choose one" onChange={() => {}} />);
  expect(screen.getByRole('radiogroup')).toHaveAccessibleDescription('Choose one');
});

describe('SearchInput', () => {
  it('shows the blank that a phone adds to a word, and searches without it', async () => {
    const onSearch = vi.fn();
    function Search() {
      const [text, setText] = useState('');
      onSearch.mockImplementation(setText);
      return <SearchInput value={text} onSearch={onSearch} />;
    }
    const { user } = renderKit(<Search />);

    await user.type(screen.getByRole('searchbox'), 'Elm S{Backspace}Court ');
    expect(screen.getByRole('searchbox')).toHaveValue('Elm Court ');
    expect(onSearch).toHaveBeenLastCalledWith('Elm Court');
  });

  it('reports once after a pause', async () => {
    const onSearch = vi.fn();
    renderKit(<SearchInput value="" debounce={300} onSearch={onSearch} />);

    for (const value of ['p', 'pl', 'plant'])
      fireEvent.change(screen.getByRole('searchbox'), { target: { value } });
    await waitFor(() => expect(onSearch.mock.calls).toEqual([['plant']]));
  });

  it.each([
    ['searches on "Go" on an Android phone, which counts a word as being composed', 13, [['pit']]],
    ['leaves an Enter alone that only completes a character', 229, []],
  ])('%s', async (_, keyCode, searches) => {
    const onSearch = vi.fn();
    const { user } = renderKit(<SearchInput value="" debounce="enter" onSearch={onSearch} />);

    await user.type(screen.getByRole('searchbox'), 'pit');
    fireEvent.keyDown(screen.getByRole('searchbox'), { key: 'Enter', keyCode, isComposing: true });
    expect(onSearch.mock.calls).toEqual(searches);
  });

  it('can wait for Enter, except when emptied', async () => {
    const onSearch = vi.fn();
    const { user } = renderKit(<SearchInput value="" debounce="enter" onSearch={onSearch} />);

    await user.type(screen.getByRole('searchbox'), 'pit{Enter}s');
    await user.clear(screen.getByRole('searchbox'));
    expect(onSearch.mock.calls).toEqual([['pit'], ['']]);
  });

  it('keeps typing that ran ahead of its own report, but follows a value set from outside', async () => {
    const props = { debounce: 'enter', onSearch: () => {} } as const;
    const { user, rerender } = renderKit(<SearchInput {...props} value="" />);

    await user.type(screen.getByRole('searchbox'), 'pit{Enter}s');
    rerender(<SearchInput {...props} value="pit" />);
    expect(screen.getByRole('searchbox')).toHaveValue('pits');

    rerender(<SearchInput {...props} value={null} />);
    expect(screen.getByRole('searchbox')).toHaveValue('');
  });
});

it.each([
  ['+16305550100', '(630) 555-0100'],
  ['+442079460958', '+442079460958'],
  ['6305550100', '6305550100'],
])('shows the phone number %s as %s', (value, shown) => {
  renderKit(<TextInput label="Phone" type="tel" value={value} onChange={() => {}} />);

  expect(screen.getByRole('textbox', { name: 'Phone' })).toHaveValue(shown);
});

it('takes a pasted phone number without the marks that nobody sees', async () => {
  const onChange = vi.fn();
  const { user } = renderKit(<TextInput label="Phone" type="tel" value="" onChange={onChange} />);

  await user.click(screen.getByRole('textbox', { name: 'Phone' }));
  await user.paste('\u202D(312) 555-0100\u202C');

  expect(onChange).toHaveBeenCalledWith('(312) 555-0100');
});

it('reports a text at once without the blanks around it, and shows them until the user leaves the field', async () => {
  const onChange = vi.fn();
  function Host() {
    const [value, setValue] = useState('');
    return (
      <TextInput label="Job number" value={value} onChange={(text) => (onChange(text), setValue(text))} />
    );
  }
  const { user } = renderKit(<Host />);
  const input = screen.getByRole('textbox', { name: 'Job number' });

  await user.click(input);
  await user.paste(' 24 117 ');
  expect(input).toHaveValue(' 24 117 ');
  await user.tab();
  expect(input).toHaveValue('24 117');
  expect(onChange.mock.calls).toEqual([['24 117']]);
});
