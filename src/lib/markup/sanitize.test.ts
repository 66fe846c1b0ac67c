import { expect, test } from 'vitest';
import { hidesImages, type ImageSources } from './outside-images';
import { renderMarkdown } from './render-markdown';
import { sanitizeHtml } from './sanitize';

test.each([
  ['<p onclick="x()">Hi<script>x()</script></p>', '<p>Hi</p>'],
  ['<img src="a.png" onerror="x()">', '<img src="a.png">'],
  ['<a href="java&#9;script:x()">a</a><a href="ftp://h/f">b</a>', '<a>a</a><a>b</a>'],
  ['<div class="fixed inset-0" style="color:red">x<style>*{}</style></div>', '<div>x</div>'],
  ['<object></object><form><input></form><b>ok</b>', '<b>ok</b>'],
  ['<label for="submit-plan">Directions</label>', 'Directions'],
  ['<video src="//h.test" poster="//h.test"></video><audio><source src="//h.test"></audio>', ''],
  ['<table background="//h.test"></table>', '<table></table>'],
  ['<a href="#/plans">in</a>', '<a href="#/plans">in</a>'],
  ['<a href="#/hey-brivo?content=Hi">ask</a>', '<a href="#/hey-brivo?content=Hi&amp;isDraft=true">ask</a>'],
  [
    '<a href="//h.test">out</a>',
    '<a href="https://h.test" target="_blank" rel="noopener noreferrer">out</a>',
  ],
])('cleans %s', (html, cleaned) => {
  expect(sanitizeHtml(html)).toBe(cleaned);
});

test('an image of another host loads only where that is allowed, however its address is given', () => {
  const outside = ['https://h.test/?rates=9', '//h.test', 'ht\ttps://h.test', '/\\h.test'];
  const render = (address: string, imagesFrom: ImageSources) =>
    sanitizeHtml(`<img alt="Map" src="${address}" srcset="//h.test 2x">`, { imagesFrom });

  for (const address of outside) {
    expect(render(address, ['https://own.test'])).toBe('<img alt="Map" data-hidden-image="">');
    expect(render(address, 'anywhere')).toContain('src=');
  }
  expect(render('https://own.test/a.png', ['https://own.test'])).toBe(
    '<img alt="Map" src="https://own.test/a.png">',
  );

  expect(hidesImages(renderMarkdown('![Map](https://h.test/a.png)'))).toBe(true);
  expect(hidesImages(sanitizeHtml('<img data-hidden-image="" src="/a.png">'))).toBe(false);
});

test('renders markdown through the sanitiser', () => {
  expect(renderMarkdown('**Hot** <img src=x onerror=x()>')).toBe(
    '<p><strong>Hot</strong> <img src="x"></p>\n',
  );
  expect(renderMarkdown('[a](javascript:x())')).not.toContain('href');
  expect(renderMarkdown('- a\n  - b').match(/<ul>/g)).toHaveLength(2);
  expect(renderMarkdown('|Tons|\n|--:|\n|20|')).toContain('<td align="right">20</td>');
  expect(renderMarkdown('a\nb', { keepLineBreaks: true })).toContain('<br>');
});
