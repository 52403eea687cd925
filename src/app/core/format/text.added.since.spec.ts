/*
 * Checks what stays in a message field once its earlier content was sent.
 */
import { textAddedSince } from './text.added.since';

// In the last row the sent text ends inside the first item, so the rest begins with its closing
// tag and leaves an empty item.
it.each([
  ['Hello', 'Hello', ''],
  ['Hello', 'Hello and one more', 'and one more'],
  ['Hello', 'Hallo', 'Hallo'],
  ['<p>Hello</p>', '<p>Hello there</p>', '<p>there</p>'],
  ['<p>Hello</p>', '<p>Hello</p><p>there</p>', '<p>there</p>'],
  ['<ul><li>One</li></ul>', '<ul><li>One</li><li>Two</li></ul>', '<ul><li></li><li>Two</li></ul>'],
])('after sending %j, with %j in the field now, keeps %j', (sent, current, added) => {
  expect(textAddedSince(sent, current)).toBe(added);
});
