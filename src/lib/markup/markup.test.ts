import { parseChatMarkup } from '@spare/markup/parse-chat-markup';
import { circleMarkerIcon } from '@spare/markup/svg-data-url';
import { expect, test } from 'vitest';
import { emojiByName, emojiText } from './emoji';
import { markdownText } from './markdown-text';
import { splitMentions } from './split-mentions';

test('finds each mention once, the longest name first, in any letter case', () => {
  expect(splitMentions('@ann lee, @Ann and @Annette', ['Ann', 'Ann Lee', null])).toEqual([
    { text: '@Ann Lee', name: 'Ann Lee' },
    { text: ', ' },
    { text: '@Ann', name: 'Ann' },
    { text: ' and @Annette' },
  ]);
  expect(splitMentions('@bo!', ['Bo Diaz'])).toEqual([{ text: '@Bo Diaz', name: 'Bo Diaz' }, { text: '!' }]);
});

test('a first name that two people share mentions neither of them', () => {
  const names = ['Mike Adams', 'Mike Brown'];

  expect(splitMentions('@mike, the roller', names)).toEqual([{ text: '@mike, the roller' }]);
  expect(splitMentions('@mike brown', names)).toEqual([{ text: '@Mike Brown', name: 'Mike Brown' }]);
});

test('a name is never read as a pattern', () => {
  expect(splitMentions('@xy <b>', ['.*', '(x'])).toEqual([{ text: '@xy <b>' }]);
});

test('reads a chat message’s link and bold stars, and links to no script', () => {
  expect(parseChatMarkup('*See<https://example.com|the plan>now*')).toEqual({
    isBold: true,
    parts: [{ text: 'See ' }, { text: 'the plan', href: 'https://example.com' }, { text: ' now' }],
  });
  expect(parseChatMarkup('<javascript:alert(1)|x>').parts[1]).toEqual({ text: 'x', href: undefined });
  expect(parseChatMarkup('1 < 2 *').parts).toEqual([{ text: '1 < 2 *' }]);
});

test('turns known short codes into emoji', () => {
  expect(emojiText('Done :tada: at 10:30:00 :nope:')).toBe('Done 🎉 at 10:30:00 :nope:');
  expect(['+1', ':tada:', ''].map(emojiByName)).toEqual(['👍', '🎉', '']);
});

test.each([
  ['**Stop** the _belt_ and `call`', 'Stop the belt and call'],
  ['# Spill\n\n- oil\n- about *5* gallons\n1. mopped up', 'Spill oil about 5 gallons mopped up'],
  ['See [the photo](https://example.com/a_b) and ![it](/x.png)', 'See the photo and it'],
  ['5 * 3 * 2, part_no_7, 10 \\* off', '5 * 3 * 2, part_no_7, 10 * off'],
  [null, ''],
])('%j in plain words is "%s"', (markdown, text) => {
  expect(markdownText(markdown)).toBe(text);
});

test.each(['[', '\n'])('%j a hundred thousand times takes no longer than a few lines', (letter) => {
  expect(markdownText(letter.repeat(100_000)).length).toBeLessThan(10_000);
});

test('a marker’s label never becomes markup', () => {
  const svg = decodeURIComponent(circleMarkerIcon('<a>').url);

  expect(svg).toContain('y="21.44"');
  expect(svg).toContain('>&#60;a&#62;</text>');
});
