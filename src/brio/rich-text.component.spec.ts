/*
 * Runs the component with a real Quill editor and checks the markup that it puts into `value`.
 * Each test starts with `open`, changes the text through Quill or the source view, then reads
 * `result`. The edits name `user` as their source, so Quill reports them like typing.
 */
import { TestBed } from '@angular/core/testing';
import type Quill from 'quill';

import { BrioRichTextComponent } from './rich-text.component';

describe('BrioRichTextComponent', () => {
  const open = async (value: string) => {
    const fixture = TestBed.createComponent(BrioRichTextComponent);
    fixture.componentRef.setInput('label', 'Letter');
    fixture.componentRef.setInput('value', value);
    const page = fixture.nativeElement as HTMLElement;
    // The editor appears some time after the component, as its code is loaded separately. The
    // rejected promise makes `waitFor` try again, for up to five seconds.
    const editor = () => vi.waitFor(() => page.querySelector<HTMLElement>('.ql-editor') ?? Promise.reject(), 5000);
    await fixture.whenStable();
    await editor();
    // The second wait lets the component settle once the editor exists, before `quill` is read.
    await fixture.whenStable();
    const quill = fixture.componentInstance['quill']() as Quill;
    // `result` is the signal itself, not its value, so a test has to call it after the edit.
    return { fixture, page, editor, quill, result: fixture.componentInstance.value };
  };

  it('preserves markup that it cannot write itself when the text around it changes', async () => {
    // The numeric entity is deliberate: a browser that serialises the table would write `&nbsp;`,
    // so an exact match shows that the original text was kept.
    const table = '<table cellpadding="8"><tbody><tr><td>A&#160;B</td></tr></tbody></table>';
    const { quill, result } = await open(`<p>Dear Mara,</p>${table}<hr><p style="text-align: center;">Yours</p>`);
    // Position 4 is right after "Dear".
    quill.insertText(4, ' good old', 'user');
    expect(result()).toBe(`<p>Dear good old Mara,</p>${table}<hr><p style="text-align: center;">Yours</p>`);
  });

  it('treats a letter that it cannot write itself as one fixed part', async () => {
    const page =
      '<style>p { color: red }</style><table><% rows.forEach((row) => { %><tr><td>A</td></tr><% }) %></table>';
    const { quill, result } = await open(page);
    // The whole letter counts as one character in Quill, so position 1 is just behind it. Its
    // template code sits between table rows, where an HTML parser would move it out of the table.
    quill.insertText(1, 'P.S.', 'user');
    expect(result()).toBe(`${page}<p>P.S.</p>`);
  });

  // Font and size are expected as inline styles, since a mail doesn't come with the style sheet
  // that Quill's own classes need.
  it.each([
    ['bold', true, '<p><strong>Hello</strong></p>'],
    ['font', 'Arial Black', '<p><span style="font-family: &quot;Arial Black&quot;;">Hello</span></p>'],
    ['size', '24px', '<p><span style="font-size: 24px;">Hello</span></p>'],
    ['list', 'bullet', '<ul><li>Hello</li></ul>'],
  ])('writes %s in a form that mail programs understand', async (format, value, markup) => {
    const { quill, result } = await open('<p>Hello</p>');
    quill.formatText(0, 5, format, value, 'user');
    // Both calls run for each row: bold, font and size apply to the letters, list to the line, and
    // the call that doesn't suit a format changes nothing.
    quill.formatLine(0, 5, format, value, 'user');
    expect(result()).toBe(markup);
  });

  it('does not let a pasted video bring in markup', async () => {
    const { quill, result } = await open('<p>Hello</p>');
    // Once decoded, the entities are a quote and a bracket that would end the `src` attribute,
    // followed by an image. The test accepts any result in which that image doesn't become an
    // element.
    const address = 'https://x&quot;&gt;&lt;img src=x onerror=alert()&gt;';
    quill.clipboard.dangerouslyPasteHTML(0, `<iframe class="ql-video" src="${address}"></iframe><p>Dear</p>`, 'user');
    expect(result()).not.toContain('<img');
  });

  it('is empty if there is nothing to read, and keeps blank lines', async () => {
    const { quill, result } = await open('<p>a</p>');
    // Two line breaks after "a" make three lines, the middle one blank.
    quill.insertText(1, '\n\nb', 'user');
    expect(result()).toBe('<p>a</p><p><br></p><p>b</p>');
    // Spaces and line breaks alone count as nothing, so the value is an empty text instead of
    // blank paragraphs.
    quill.setText(' \n ', 'user');
    expect(result()).toBe('');
  });

  it('accepts markup in the source view, but no iframes', async () => {
    const { fixture, page, result } = await open('<p>Hello</p>');
    // The same button opens the source view and leaves it again. The wait is needed for the text
    // area to be there, or for the edited source to be taken over.
    const toggle = async () => {
      page.querySelector<HTMLElement>('[aria-label="HTML source"]')!.click();
      await fixture.whenStable();
    };
    await toggle();
    const source = page.querySelector('textarea')!;
    expect(source.value).toBe('<p>Hello</p>');
    source.value = '<section data-x="1">Hello</section><iframe src="//x"><p>x</p></iframe>';
    // Setting `value` by code fires no event, so the component has to be told as if someone had
    // typed.
    source.dispatchEvent(new Event('input'));
    await toggle();
    // The unknown attribute survives, while the iframe goes together with what is inside it.
    expect(result()).toBe('<section data-x="1">Hello</section>');
  });
});
