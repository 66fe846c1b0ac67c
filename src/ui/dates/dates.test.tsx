import { DateRangeInput } from '@spare/dates/date-range-input';
import { TimeRangeInput } from '@spare/dates/time-range-input';
import { screen, waitFor } from '@testing-library/react';
import { renderKit } from '@testing/render-kit';
import { CHICAGO } from '@testing/zones';
import { useState } from 'react';
import { describe, expect, it, onTestFinished, vi } from 'vitest';
import { DateInput } from './date-input';
import { DateRangeFilter } from './date-range-filter';
import { DateStepper } from './date-stepper';
import { DateTimeInput, type DateTimeInputProps } from './date-time-input';
import { parseTimeEntry, steppedTime, withMeridiem } from './time-entry';
import { TimeInput } from './time-input';
import { TimeOfDayInput } from './time-of-day-input';

const ZONE = CHICAGO;
const inMay = (day: number, time: string) =>
  new Date(`2024-05-${String(day).padStart(2, '0')}T${time}-05:00`);
const day = (name: string) => screen.getByRole('button', { name: new RegExp(`^\\w+, ${name}, 2024`) });

describe('days', () => {
  it.each([
    ['2024-02-30', 'Enter a real date, such as 12/31/2026'],
    ['28/12/2024', 'Enter a real date, such as 12/31/2026'],
    ['soon', 'Enter a real date, such as 12/31/2026'],
    ['12/31/23', 'Enter Jan 1, 2024 or a later date'],
  ])('keeps %s in the field, and says what is wanted', async (text, error) => {
    const onChange = vi.fn();
    const { user } = renderKit(
      <DateInput label="On" isClearable min="2024-01-01" value="2024-05-01" onChange={onChange} />,
    );

    await user.clear(screen.getByLabelText('On'));
    await user.keyboard(`${text}{Tab}`);

    expect(onChange).not.toHaveBeenCalled();
    expect(screen.getByLabelText('On')).toHaveValue(text);
    expect(screen.getByLabelText('On')).toHaveAccessibleDescription(error);
  });

  it.each([
    ['5/15/2024', '2024-05-15'],
    ['05/15/24', '2024-05-15'],
    ['5/15', '2024-05-15'],
    ['1/2', '2025-01-02'],
    ['Dec 15', '2023-12-15'],
    ['December 15th, 2024', '2024-12-15'],
    ['Sun, Dec 15, 2024', '2024-12-15'],
    ['2024-5-9', '2024-05-09'],
  ])('reads %s as the nearest such day to today, once it is all there', async (text, expected) => {
    const onChange = vi.fn();
    vi.setSystemTime(text === '1/2' ? new Date('2024-12-20T12:00Z') : inMay(1, '12:00'));
    onTestFinished(() => void vi.useRealTimers());
    const { user } = renderKit(<DateInput label="On" value="2022-01-20" onChange={onChange} />);

    await user.clear(screen.getByLabelText('On'));
    await user.keyboard(text);
    expect(onChange).not.toHaveBeenCalled();

    await user.tab();
    expect(onChange.mock.calls).toEqual([[expected]]);
  });

  it('lets a day that is set from elsewhere replace a text that was refused', async () => {
    const props = { label: 'On', onChange: vi.fn() };
    const { user, rerender } = renderKit(<DateInput {...props} value={null} />);

    await user.type(screen.getByLabelText('On'), '13/28{Tab}');
    rerender(<DateInput {...props} value="2024-05-01" />);

    expect(screen.getByLabelText('On')).toHaveValue('2024-05-01');
    expect(screen.getByLabelText('On')).toBeValid();
  });

  it('passes on a real day at once, and null when left empty', async () => {
    const onChange = vi.fn();
    const { user } = renderKit(<DateInput label="On" isClearable value="2024-05-01" onChange={onChange} />);

    await user.clear(screen.getByLabelText('On'));
    await user.keyboard('2024-02-29');
    await user.clear(screen.getByLabelText('On'));
    await user.tab();

    expect(onChange.mock.calls).toEqual([['2024-02-29'], [null]]);
  });

  it('steps across the year, and takes only a real day on Enter', async () => {
    const onChange = vi.fn();
    const { user } = renderKit(<DateStepper value="2024-12-31" onChange={onChange} />);

    await user.click(screen.getByRole('button', { name: 'Next day' }));
    await user.click(screen.getByRole('button', { name: 'Tue, Dec 31, 2024' }));
    await user.type(screen.getByRole('textbox'), '{Backspace}{Backspace}{Enter}30{Enter}');

    await user.click(screen.getByRole('button', { name: 'Tue, Dec 31, 2024' }));
    await user.type(screen.getByRole('textbox'), '{Enter}');

    expect(onChange.mock.calls).toEqual([['2025-01-01'], ['2024-12-30']]);
  });
});

describe('ranges', () => {
  const week = { startOn: '2024-05-06', endOn: '2024-05-10' };

  it('takes a typed range after a pause, but neither one with a hyphen nor an empty text', async () => {
    const onChange = vi.fn();
    const { user } = renderKit(<DateRangeInput label="Dates" value={week} onChange={onChange} />);
    const input = screen.getByLabelText('Dates');

    await user.clear(input);
    await user.keyboard('{Enter}');
    await user.clear(input);
    await user.keyboard('2024-06-01 - 2024-06-02{Enter}');
    expect(onChange).not.toHaveBeenCalled();

    expect(input).toBeInvalid();

    await user.clear(input);
    await user.keyboard('2024-05-06 → 2024-05-17');
    await waitFor(() => expect(onChange.mock.calls).toEqual([[{ ...week, endOn: '2024-05-17' }]]));
  });

  it('reports the first pick with an open end, and closes on the second', async () => {
    const onChange = vi.fn();
    const { user } = renderKit(<DateRangeInput label="Dates" value={week} onChange={onChange} />);

    await user.click(screen.getByRole('button', { name: 'Open calendar' }));
    await user.click(day('May 20'));
    await user.click(day('May 22'));

    expect(onChange.mock.calls).toEqual([
      [{ startOn: '2024-05-20', endOn: null }],
      [{ startOn: '2024-05-20', endOn: '2024-05-22' }],
    ]);
    expect(screen.queryByRole('grid')).toBeNull();
  });

  it('opens on one day with one press for another, and switches to ranges', async () => {
    const onChange = vi.fn();
    const value = { startOn: '2024-05-06', endOn: '2024-05-06' };
    const { user } = renderKit(<DateRangeFilter label="Dates" offersSingleDay {...{ value, onChange }} />);

    await user.click(screen.getByRole('combobox'));
    await user.click(day('May 20'));

    await user.click(screen.getByRole('combobox'));
    await user.click(screen.getByRole('switch', { name: 'Date range' }));
    await user.click(day('May 21'));
    await user.click(day('May 22'));

    expect(onChange.mock.calls).toEqual([
      [{ startOn: '2024-05-20', endOn: '2024-05-20' }],
      [{ startOn: '2024-05-21', endOn: '2024-05-22' }],
    ]);
  });

  it('describes a period by its days or its preset', async () => {
    const year = { startOn: '2024-01-01', endOn: '2024-12-31' };
    const props = { label: 'Period', dateRangeOptions: [{ label: 'This Year', ...year }], onChange: vi.fn() };
    const { user, rerender } = renderKit(<DateRangeFilter {...props} value={week} />);

    await user.click(screen.getByText('May 6 – May 10, 2024'));
    await user.click(screen.getByRole('button', { name: 'This Year' }));
    expect(props.onChange).toHaveBeenCalledWith(year);

    rerender(<DateRangeFilter {...props} value={year} />);
    expect(screen.getByRole('combobox')).toHaveTextContent('This Year');
  });
});

describe('times', () => {
  it.each([
    ['7:5', 'AM', { hour: 7, minute: 5 }],
    ['7:05', 'PM', { hour: 19, minute: 5 }],
    ['12:00', 'PM', { hour: 12, minute: 0 }],
    ['12:00', 'AM', { hour: 0, minute: 0 }],
    ['19:30:10', 'PM', { hour: 19, minute: 30 }],
    ['7:', 'AM', { hour: 7, minute: 0 }],
    ['0705', 'AM', { hour: 7, minute: 5 }],
    ['7:05:x', 'AM', { problem: 'Incorrect time format. Use hh:mm' }],
    ['ab:10', 'AM', { problem: 'Incorrect value entered for hour' }],
    ['99:00', 'AM', { problem: 'Incorrect value entered for hour' }],
    ['10:xy', 'AM', { problem: 'Incorrect value entered for minutes' }],
  ] as const)('reads %s %s', (text, meridiem, entry) => {
    expect(parseTimeEntry(text, meridiem)).toEqual(entry);
  });

  it.each([
    ['7', 'AM', '07:00'],
    ['2', 'AM', '14:00'],
    ['730', 'AM', '07:30'],
    ['0730', 'AM', '07:30'],
    ['7:30', 'PM', '19:30'],
    ['7:30 p.m.', 'AM', '19:30'],
    ['7.45', 'AM', undefined],
    ['7 45', 'AM', undefined],
    ['7:305', 'AM', undefined],
    ['7p', 'AM', '19:00'],
    ['1230', 'AM', '12:30'],
    ['12', 'PM', '12:00'],
    ['12:30 am', 'PM', '00:30'],
    ['25', 'AM', undefined],
    ['7:60', 'AM', undefined],
    ['soon', 'AM', undefined],
    ['', 'AM', null],
  ] as const)('takes "%s", typed over a time of day in the %s, as %s', async (text, meridiem, time) => {
    const onChange = vi.fn();
    const { user } = renderKit(
      <TimeOfDayInput
        label="At"
        value={meridiem === 'AM' ? '06:00' : '18:00'}
        onChange={onChange}
        isClearable
      />,
    );

    await user.clear(screen.getByLabelText('At'));
    await user.keyboard(`${text}{Enter}`);

    expect(onChange.mock.lastCall?.[0]).toBe(time);
  });

  it.each([
    ['16:00', '8:00', '20:00'],
    ['07:00', '3:30', '15:30'],
    ['05:00', '11', '11:00'],
    ['06:30', '7', '19:00'],
    ['19:00', '7:30', '07:30'],
  ])('takes, for work that begins at %s, an end of "%s" as %s', async (workStart, text, time) => {
    const onChange = vi.fn();
    const { user } = renderKit(
      <TimeOfDayInput label="End" workStart={workStart} value={null} onChange={onChange} />,
    );

    await user.type(screen.getByLabelText('End'), `${text}{Enter}`);
    expect(onChange.mock.lastCall?.[0]).toBe(time);
  });

  it.each([
    ['07:00', '08:00'],
    ['19:00', '20:00'],
  ])('takes "8", typed over 2 PM near work that was moved to %s, as %s', async (near, time) => {
    const onChange = vi.fn();
    const { user } = renderKit(<TimeOfDayInput label="At" near={near} value="14:00" onChange={onChange} />);

    await user.clear(screen.getByLabelText('At'));
    await user.keyboard('8{Enter}');
    expect(onChange.mock.lastCall?.[0]).toBe(time);
  });

  it.each([
    ['07:00', '6:30', '06:30'],
    ['20:00', '7:30', '19:30'],
    ['23:00', '12:30', '00:30'],
  ])('takes, near work from %s, "%s" as %s', async (near, text, time) => {
    const onChange = vi.fn();
    const { user } = renderKit(<TimeOfDayInput label="At" near={near} value={null} onChange={onChange} />);

    await user.type(screen.getByLabelText('At'), `${text}{Enter}`);
    expect(onChange.mock.lastCall?.[0]).toBe(time);
  });

  it('moves only on a change of meridiem, and by the clock', () => {
    expect(withMeridiem(inMay(1, '19:00'), 'PM', ZONE)).toEqual(inMay(1, '19:00'));
    expect(withMeridiem(inMay(1, '12:15'), 'AM', ZONE)).toEqual(inMay(1, '00:15'));
    expect(withMeridiem(new Date('2024-03-10T01:00-06:00'), 'PM', ZONE)).toEqual(
      new Date('2024-03-10T13:00-05:00'),
    );
  });

  it('steps to a multiple of the increment, within the day', () => {
    expect(steppedTime(inMay(1, '07:03'), -1, 5, ZONE)).toEqual(inMay(1, '07:00'));
    expect(steppedTime(inMay(1, '23:55'), 1, 5, ZONE)).toEqual(inMay(1, '00:00'));
    expect(steppedTime(new Date('2024-03-10T03:00-05:00'), -1, 15, ZONE)).toEqual(
      new Date('2024-03-10T01:45-06:00'),
    );
  });

  it('steps on from a time that is still being typed', async () => {
    const onChange = vi.fn();
    const { user } = renderKit(
      <TimeInput label="At" timeZoneId={ZONE} value={inMay(1, '07:00')} onChange={onChange} />,
    );

    await user.clear(screen.getByLabelText('At'));
    await user.keyboard('9:30{ArrowUp}');
    expect(onChange.mock.calls).toEqual([[inMay(1, '09:35')]]);
  });

  it.each([
    ['a morning', { value: inMay(1, '07:00') }, inMay(1, '12:30')],
    [
      'the limit of a rate',
      { value: null, firstBlankHour: 0, blankValue: inMay(1, '07:00') },
      inMay(1, '00:30'),
    ],
    ['the end of a morning', { value: inMay(1, '11:00'), since: inMay(1, '07:00') }, inMay(1, '12:30')],
    ['a quarter past midnight', { value: inMay(1, '00:15') }, inMay(1, '00:30')],
    ['the end of a night shift', { value: inMay(1, '02:00'), since: inMay(1, '19:00') }, inMay(1, '00:30')],
  ])(
    'takes "12:30", typed over %s, as the half of the day that the switch then shows',
    async (_, props, expected) => {
      const onChange = vi.fn();
      const { user } = renderKit(<TimeInput label="At" timeZoneId={ZONE} onChange={onChange} {...props} />);

      await user.clear(screen.getByLabelText('At'));
      await user.keyboard('12:30{Enter}');
      expect(onChange.mock.calls).toEqual([[expected]]);
    },
  );

  it('keeps a text that is no time, with its error', async () => {
    const onChange = vi.fn();
    const { user } = renderKit(
      <TimeInput label="At" timeZoneId={ZONE} value={inMay(1, '19:05')} onChange={onChange} />,
    );

    await user.clear(screen.getByLabelText('At'));
    await user.keyboard('99:00{Enter}');

    expect(screen.getByLabelText('At')).toHaveAccessibleDescription('Incorrect value entered for hour');
    expect(screen.getByLabelText('At')).toHaveValue('99:00');
    expect(onChange).not.toHaveBeenCalled();
  });

  it.each([false, true])('keeps the time on the clock when the day changes', async (isInitiallyOpen) => {
    const onChange = vi.fn();
    const at = { label: 'At', timeZoneId: ZONE, value: inMay(1, '23:30'), onChange, isInitiallyOpen };
    const { user } = renderKit(<DateTimeInput {...at} />);

    if (!isInitiallyOpen) await user.click(screen.getByRole('button', { name: 'Open calendar' }));
    await user.click(day('May 5'));
    expect(onChange.mock.calls).toEqual([[inMay(5, '23:30')]]);
  });

  it('keeps an end within a day after its start, until its day is picked', async () => {
    const onChange = vi.fn();
    const end = {
      label: 'End',
      timeZoneId: ZONE,
      onChange,
      startAt: inMay(1, '07:00'),
    };
    const { user, rerender } = renderKit(<DateTimeInput {...end} value={inMay(2, '03:45')} />);

    await user.click(screen.getByRole('radio', { name: 'PM' }));
    expect(onChange).toHaveBeenLastCalledWith(inMay(1, '15:45'));

    await user.click(screen.getByRole('button', { name: 'Open calendar' }));
    await user.click(day('May 2'));
    rerender(<DateTimeInput {...end} value={inMay(2, '03:45')} />);
    await user.click(screen.getByRole('radio', { name: 'PM' }));
    expect(onChange).toHaveBeenLastCalledWith(inMay(2, '15:45'));
  });

  describe('an instant', () => {
    const NOON = inMay(8, '12:00');

    function renderEmpty(props: Omit<Partial<DateTimeInputProps>, 'onChange'>, now = NOON) {
      const onChange = vi.fn();
      function Host() {
        const [value, setValue] = useState(props.value ?? null);
        onChange.mockImplementation(setValue);
        return <DateTimeInput label="At" timeZoneId={ZONE} {...props} isClearable {...{ value, onChange }} />;
      }

      vi.setSystemTime(now);
      onTestFinished(() => void vi.useRealTimers());
      return { ...renderKit(<Host />), onChange };
    }

    it('waits with a time for a day that cannot be read, in place of making it today', async () => {
      const { user, onChange } = renderEmpty({});

      await user.type(screen.getByLabelText('At: date'), '15/12{Tab}');
      await user.type(screen.getByLabelText('At: time'), '7:30{Tab}');
      expect(screen.getByLabelText('At: date')).toBeInvalid();
      expect(screen.getByLabelText('At: time')).toHaveValue('07:30');
      expect(onChange).not.toHaveBeenCalled();

      await user.clear(screen.getByLabelText('At: date'));
      await user.type(screen.getByLabelText('At: date'), '5/15{Tab}');
      expect(onChange.mock.calls).toEqual([[inMay(15, '07:30')]]);
    });

    it('keeps the old day for a time that is typed while the new day cannot be read', async () => {
      const { user, onChange } = renderEmpty({ value: inMay(8, '20:00'), near: inMay(8, '20:00') });

      await user.clear(screen.getByLabelText('At: date'));
      await user.type(screen.getByLabelText('At: date'), '15/12{Tab}');
      await user.clear(screen.getByLabelText('At: time'));
      await user.type(screen.getByLabelText('At: time'), '1:30a{Tab}');
      expect(onChange.mock.calls).toEqual([[inMay(8, '01:30')]]);
    });

    it('brings an end that stands before its start behind it when it is corrected', async () => {
      const { user, onChange } = renderEmpty({ value: inMay(8, '06:00'), startAt: inMay(8, '22:00') });

      await user.clear(screen.getByLabelText('At: time'));
      await user.type(screen.getByLabelText('At: time'), '6:30a{Tab}');
      expect(onChange.mock.calls).toEqual([[inMay(9, '06:30')]]);
    });

    it.each([
      ['its start', {}, inMay(15, '00:00')],
      ['its end, for an upper limit', { isUpperLimit: true }, inMay(15, '23:59:59.999')],
      ['the expected time', { near: inMay(8, '06:30') }, inMay(15, '06:30')],
    ])('takes a day without a time as %s', async (_, props, expected) => {
      const { user, onChange } = renderEmpty(props);

      await user.type(screen.getByLabelText('At: date'), '5/15/2024{Tab}');
      expect(onChange.mock.calls).toEqual([[expected]]);
    });

    it.each([
      ['07:00', '3:45', '2024-05-08', inMay(8, '15:45')],
      ['20:00', '3:45', '2024-05-09', inMay(9, '03:45')],
      ['15:00', '7', '2024-05-09', inMay(9, '07:00')],
      ['10:00', '1:30', '2024-05-09', inMay(9, '13:30')],
    ])(
      'ends what began at %s, until "%s", by the first such time, also when its day was chosen first',
      async (start, typed, on, expected) => {
        const { user, onChange } = renderEmpty({ startAt: inMay(8, start) });

        await user.type(screen.getByLabelText('At: date'), `${on}{Tab}`);
        await user.clear(screen.getByLabelText('At: time'));
        await user.keyboard(`${typed}{Tab}`);
        expect(onChange).toHaveBeenLastCalledWith(expected);
      },
    );

    const lateShift = { near: inMay(8, '23:30') };
    const earlyShift = { near: inMay(9, '00:30') };
    const wholeDay = (value: Date) => ({ value, isProposed: true });
    const opened = (value: Date, workStartAt?: Date) => ({ value, workStartAt, isProposed: true });

    it.each([
      ['12:15', 'over a start before midnight', { ...lateShift, value: lateShift.near }, inMay(9, '00:15')],
      ['1', 'over a start before midnight', { ...lateShift, value: lateShift.near }, inMay(9, '01:00')],
      ['11:45', 'over a start after midnight', { ...earlyShift, value: earlyShift.near }, inMay(8, '23:45')],
      [
        '8p',
        'over a start in the morning',
        { near: inMay(8, '07:00'), value: inMay(8, '07:00') },
        inMay(8, '20:00'),
      ],
      [
        '9',
        'over an end on another day than the one after its start',
        { startAt: inMay(6, '08:00'), value: inMay(8, '07:00') },
        inMay(8, '09:00'),
      ],
      [
        '3:30',
        'over an end in the morning',
        { startAt: inMay(8, '07:00'), value: inMay(8, '08:00') },
        inMay(8, '15:30'),
      ],
      [
        '4',
        'over an end in the evening, at night work',
        { startAt: inMay(8, '20:00'), value: inMay(8, '21:00') },
        inMay(9, '04:00'),
      ],
      [
        '10:30',
        'over the planned end of a day that was rained out',
        { startAt: inMay(8, '07:00'), value: inMay(8, '17:00') },
        inMay(8, '10:30'),
      ],
      [
        '11',
        'over the planned end of a night that was rained out',
        { startAt: inMay(8, '20:00'), value: inMay(9, '05:00') },
        inMay(8, '23:00'),
      ],
      [
        '7:15',
        'over the end of a long day',
        { startAt: inMay(8, '07:00'), value: inMay(8, '18:30') },
        inMay(8, '19:15'),
      ],
      [
        '8:30',
        'over an end on the next morning',
        { startAt: inMay(8, '14:00'), value: inMay(9, '08:00') },
        inMay(9, '08:30'),
      ],
      ['1', 'over 11 AM', { value: inMay(8, '11:00') }, inMay(8, '13:00')],
      ['1', 'over 5 AM', { value: inMay(8, '05:00') }, inMay(8, '13:00')],
      ['11:30', 'over 5 AM', { value: inMay(8, '05:00') }, inMay(8, '11:30')],
      ['10', 'over 3 PM', { value: inMay(8, '15:00') }, inMay(8, '10:00')],
      ['11:55', 'over a time soon after noon', { value: inMay(8, '12:10') }, inMay(8, '11:55')],
      ['2:30', 'into a blank field', {}, inMay(8, '14:30')],
      ['5', 'into a blank field', {}, inMay(8, '05:00')],
      ['1', 'over the proposed start of a day', wholeDay(inMay(8, '00:00')), inMay(8, '13:00')],
      ['10', 'over its end', { ...wholeDay(inMay(8, '23:59')), isUpperLimit: true }, inMay(8, '10:00')],
      ['6', 'over its end', { ...wholeDay(inMay(8, '23:59')), isUpperLimit: true }, inMay(8, '18:00')],
      ['11:15', 'in the afternoon', opened(inMay(8, '16:00')), inMay(8, '11:15')],
      ['7:15', 'at the end of a shift', opened(inMay(8, '17:00'), inMay(8, '07:00')), inMay(8, '07:15')],
      ['5:15', 'at the end of a long one', opened(inMay(8, '17:20'), inMay(8, '06:00')), inMay(8, '17:15')],
      ['6:15', 'at the end of a longer one', opened(inMay(8, '18:30'), inMay(8, '05:45')), inMay(8, '18:15')],
      ['6:15', 'at the end of a night', opened(inMay(9, '06:20'), inMay(8, '19:00')), inMay(9, '06:15')],
      ['8', 'from before a late shift', opened(inMay(8, '15:00'), inMay(8, '14:00')), inMay(8, '08:00')],
      ['10p', 'from the evening before', opened(inMay(8, '10:00'), inMay(8, '07:00')), inMay(7, '22:00')],
      ['5:45', 'before a shift begins', opened(inMay(8, '06:30'), inMay(8, '07:00')), inMay(8, '05:45')],
      ['11:55', 'soon after midnight', opened(inMay(8, '00:25')), inMay(7, '23:55')],
      ['4p', 'on the morning after', opened(inMay(8, '03:00')), inMay(7, '16:00')],
      [
        '5:30',
        'on the morning after a late shift',
        opened(inMay(8, '08:30'), inMay(7, '15:00')),
        inMay(7, '17:30'),
      ],
      [
        '7:30',
        'over a truck’s start that is early on purpose',
        { near: inMay(8, '14:00'), value: inMay(8, '07:00') },
        inMay(8, '07:30'),
      ],
      [
        '3p',
        'over a start on the day before',
        { near: inMay(8, '06:00'), value: inMay(7, '14:00') },
        inMay(7, '15:00'),
      ],
      [
        '2:30a',
        'in the night after that in which the clocks skip this hour',
        { near: new Date('2024-03-10T20:00-05:00'), value: new Date('2024-03-10T20:00-05:00') },
        new Date('2024-03-11T02:30-05:00'),
      ],
    ])('places %s, typed %s', async (text, _, props, expected) => {
      const { user, onChange } = renderEmpty(props, 'isProposed' in props ? props.value : NOON);

      await user.clear(screen.getByLabelText('At: time'));
      await user.keyboard(`${text}{Tab}`);
      expect(onChange.mock.calls).toEqual([[expected]]);
    });

    it.each([
      ['10:00', '4', '16:00'],
      ['04:30', '2:30', '14:30'],
      ['00:40', '11:30', '23:30'],
    ])('takes, at %s, "%s" of the day before as %s', async (time, typed, expected) => {
      const now = inMay(9, time);
      const { user, onChange } = renderEmpty({ value: now, isProposed: true, workStartAt: null }, now);

      await user.clear(screen.getByLabelText('At: date'));
      await user.keyboard('2024-05-08{Tab}');
      await user.clear(screen.getByLabelText('At: time'));
      await user.keyboard(`${typed}{Tab}`);
      expect(onChange).toHaveBeenLastCalledWith(inMay(8, expected));
    });

    it.each([
      ['07:00', inMay(8, '20:00'), ['6:10', '12:30'], inMay(8, '12:30')],
      ['07:00', inMay(8, '20:00'), ['7:15', 'AM'], inMay(8, '07:15')],
      ['07:00', inMay(9, '08:30'), ['9:30', '2:30'], inMay(8, '14:30')],
      ['20:00', inMay(9, '00:25'), ['11:50', '12:10'], inMay(9, '00:10')],
      ['20:00', inMay(9, '00:25'), ['11:50', 'AM', 'PM'], inMay(8, '23:50')],
      ['20:00', inMay(9, '09:30'), ['9:15', '10:15'], inMay(8, '22:15')],
      ['20:00', inMay(9, '09:30'), ['7:45', 'AM'], inMay(9, '07:45')],
      ['18:00', inMay(9, '06:00'), ['5:20', '5:50', 'PM', 'AM'], inMay(9, '05:50')],
    ])('finds, at work from %s, written up at %s, the time after %j', async (start, now, steps, expected) => {
      const workStartAt = inMay(8, start);
      const { user, onChange } = renderEmpty({ value: now, isProposed: true, workStartAt }, now);

      for (const step of steps) {
        if (step.endsWith('M')) {
          await user.click(screen.getByRole('radio', { name: step }));
        } else {
          await user.clear(screen.getByLabelText('At: time'));
          await user.keyboard(`${step}{Tab}`);
        }
      }
      expect(onChange).toHaveBeenLastCalledWith(expected);
    });

    it('keeps the day that the user has picked for a time after midnight', async () => {
      const { user, onChange } = renderEmpty({
        value: inMay(8, '23:30'),
        workStartAt: inMay(8, '20:00'),
      });

      await user.clear(screen.getByLabelText('At: date'));
      await user.keyboard('2024-05-09{Tab}');
      await user.clear(screen.getByLabelText('At: time'));
      await user.keyboard('1{Tab}');
      expect(onChange).toHaveBeenLastCalledWith(inMay(9, '01:00'));
    });

    it.each([
      ['', {}],
      [', near a start', { near: new Date('2024-11-02T20:00-05:00') }],
      [', after a start', { startAt: new Date('2024-11-02T20:00-05:00') }],
    ])('tells the hours apart that the clocks repeat%s', async (_, context) => {
      const value = new Date('2024-11-03T01:30-05:00');
      const { user, onChange } = renderEmpty({ value, ...context });

      expect(screen.getByRole('radio', { name: 'CDT' })).toBeChecked();
      await user.click(screen.getByRole('radio', { name: 'CST' }));
      expect(onChange.mock.calls).toEqual([[new Date('2024-11-03T01:30-06:00')]]);
    });

    it.each([
      ['a ticket', { workStartAt: new Date('2024-11-02T19:00-05:00') }],
      ['the end of a night', { startAt: new Date('2024-11-02T19:00-05:00') }],
    ])('keeps %s in the second of these hours when it is corrected', async (_, context) => {
      const { user, onChange } = renderEmpty({ value: new Date('2024-11-03T01:20-06:00'), ...context });

      await user.clear(screen.getByLabelText('At: time'));
      await user.keyboard('1:15{Tab}');
      expect(onChange.mock.calls).toEqual([[new Date('2024-11-03T01:15-06:00')]]);
    });
  });

  it.each([
    ['an end that is earlier on the clock', inMay(1, '23:00'), inMay(2, '11:00')],
    ['an end that lies days behind', new Date('2024-04-28T23:00-05:00'), inMay(2, '11:00')],
  ])('brings %s into the day after the start', async (_, endAt, expected) => {
    const onChange = vi.fn();
    const startAt = inMay(1, '22:00');
    const { user } = renderKit(
      <TimeRangeInput label="Shift" timeZoneId={ZONE} value={{ startAt, endAt }} onChange={onChange} />,
    );

    await user.click(screen.getAllByRole('radio', { name: 'AM' }).at(-1) ?? document.body);
    expect(onChange).toHaveBeenCalledWith({ startAt, endAt: expected });
  });
});
