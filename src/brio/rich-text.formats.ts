import Quill, { Delta, type Parchment } from 'quill';
import type { BlockEmbed as BlockEmbedBlot } from 'quill/blots/block';

import { showLetter } from './letter.component';

const BlockEmbed = Quill.import('blots/block/embed') as typeof BlockEmbedBlot;

/** What lays out a letter, and is no running text. */
const layout = 'table, center, div[style*=background], div[style*=border]';

class Rule extends BlockEmbed {
  static override blotName = 'rule';
  static override tagName = 'HR';
}

/** A part that is shown and kept as it is. Only the source can change it. */
class FixedPart extends BlockEmbed {
  static override blotName = 'fixed';
  static override tagName = 'DIV';
  static override className = 'br-fixed-part';

  static override create(markup: string): HTMLElement {
    const node = super.create() as HTMLElement;
    node.contentEditable = 'false';
    node.title = 'To change this part, open the HTML source.';
    node.dataset['markup'] = markup;
    showLetter(node, markup);
    return node;
  }

  static override value(node: HTMLElement): string {
    return node.dataset['markup'] ?? '';
  }

  /** Its non-breaking spaces are written as "&#160;", since `markupOf` turns "&nbsp;" into plain ones. */
  html(): string {
    return FixedPart.value(this.domNode as HTMLElement).replaceAll('&nbsp;', '&#160;');
  }
}

/** Mail programs know no style sheet of ours: every look stands in the markup itself, whatever its value. */
function inlineStyle(name: string): Parchment.StyleAttributor {
  const style = Quill.import(`attributors/style/${name}`) as Parchment.StyleAttributor;
  style.whitelist = undefined;
  return style;
}

Quill.register(
  {
    'formats/align': inlineStyle('align'),
    'formats/font': inlineStyle('font'),
    'formats/size': inlineStyle('size'),
    'formats/rule': Rule,
    'formats/fixed': FixedPart,
  },
  true,
);

/** All that a letter may have. The editor's own formulas and videos would bring in unchecked markup. */
export const letterFormats = [
  ...['align', 'background', 'blockquote', 'bold', 'code', 'code-block', 'color', 'direction', 'fixed', 'font'],
  ...['header', 'image', 'indent', 'italic', 'link', 'list', 'rule', 'script', 'size', 'strike', 'underline'],
];

export const editorModules = {
  toolbar: false,
  clipboard: { matchers: [[layout, (node: HTMLElement) => new Delta().insert({ fixed: node.outerHTML })]] },
  // The tab key leads on to the next control.
  keyboard: { bindings: { tab: null, indent: null, outdent: null, 'remove tab': null } },
};

/** A whole page, its styles, or rows that the back end repeats: this editor would lose them. */
const beyondWriting = /<(style|html|head|body)\b|<%(?![=-])/i;

export function contentsOf(quill: Quill, markup: string): Delta {
  return beyondWriting.test(markup)
    ? new Delta().insert({ fixed: markup }).insert('\n')
    : quill.clipboard.convert({ html: markup });
}

/** The markup of what has been written; an empty text when there is nothing to read. */
export function markupOf(quill: Quill): string {
  const isEmpty = quill.getContents().ops.every(({ insert }) => typeof insert === 'string' && !insert.trim());
  if (isEmpty) return '';
  return quill
    .getSemanticHTML()
    .replace(/(?<!&nbsp;)&nbsp;(?!&nbsp;)/g, ' ')
    .replace(/<(p|h\d)([^>]*)><\/\1>/g, '<$1$2><br></$1>');
}
