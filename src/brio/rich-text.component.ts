/*
 * Edits a string of markup in a Quill editor, or as plain source. `load` fetches the writing area
 * separately, and `areaInputs` hands it `startEditor` as a callback. This wires up the new Quill
 * instance and publishes it in the `quill` signal, whereupon an effect writes the value into it.
 * What the user changes goes the other way, through `markupOf` to `enter`. `shownMarkup` stands
 * between the two directions, so that an edit isn't written back into the editor it came from.
 */
import { CdkMenu, CdkMenuItemRadio, CdkMenuTrigger } from '@angular/cdk/menu';
import { NgComponentOutlet } from '@angular/common';
import {
  Component,
  type Type,
  ViewEncapsulation,
  booleanAttribute,
  computed,
  effect,
  inject,
  input,
  model,
  numberAttribute,
  signal,
} from '@angular/core';
import { Toolbar, ToolbarWidget } from '@angular/aria/toolbar';
import type Quill from 'quill';

import { BrioButtonDirective } from './button.directive';
import { BrioControl, provideControl } from './control';
import { BrioFieldComponent } from './field.component';
import { BrioIconComponent } from './icon.component';
import { PanelService } from './panel.service';
import { lazy } from './lazy';
import type { BrioRichTextAreaComponent, RichTextEditor } from './rich-text-area.component';
import { BrioRichTextLinkComponent } from './rich-text-link.component';
import { RichTextTool, briefTools, richTextTools } from './rich-text.tools';
import { BrioTooltipDirective } from './tooltip.directive';

/**
 * A field for a letter, whose value is markup that mail programs understand. What the editor can't write itself, such as tables,
 * is kept as it is. The source view shows the markup, and accepts any except iframes.
 */
@Component({
  selector: 'br-rich-text',
  imports: [
    BrioButtonDirective,
    BrioFieldComponent,
    BrioIconComponent,
    BrioTooltipDirective,
    CdkMenu,
    CdkMenuItemRadio,
    CdkMenuTrigger,
    NgComponentOutlet,
    Toolbar,
    ToolbarWidget,
  ],
  providers: [provideControl(() => BrioRichTextComponent)],
  host: { class: 'block' },
  templateUrl: './rich-text.component.html',
  styleUrl: './rich-text.component.css',
  encapsulation: ViewEncapsulation.None,
})
export class BrioRichTextComponent extends BrioControl<string> {
  readonly value = model('');
  /** The height of the writing area in pixels. */
  readonly height = input(240, { transform: numberAttribute });
  /** Offers only the few tools that a message needs. */
  readonly brief = input(false, { transform: booleanAttribute });

  protected readonly tools = computed(() => (this.brief() ? briefTools : richTextTools));
  /** The formats at the cursor. */
  protected readonly formats = signal<Record<string, unknown>>({});
  protected readonly isSourceShown = signal(false);
  protected readonly areaComponent = signal<Type<BrioRichTextAreaComponent> | undefined>(undefined);
  protected readonly hasFailed = signal(false);
  /**
   * `startEditor` is assigned further down, which works because a computed signal runs its
   * function only when it is read.
   */
  protected readonly areaInputs = computed(() => ({ height: this.height(), onCreated: this.startEditor }));
  /**
   * Undefined until `startEditor` has run, and again from each switch of the source view until the
   * next editor starts.
   */
  private readonly quill = signal<Quill | undefined>(undefined);
  /**
   * Set before `quill`, so it exists whenever `show` runs.
   */
  private editor?: RichTextEditor;
  /** The markup that the editor shows. */
  private shownMarkup = '';
  private readonly panels = inject(PanelService);

  constructor() {
    super();
    this.load();
    // Both signals are read before the condition, so that a change of either runs the effect
    // again. `shownMarkup` is a plain field and triggers nothing.
    effect(() => {
      const [quill, value] = [this.quill(), this.value() ?? ''];
      if (quill && value !== this.shownMarkup) this.show(quill, value);
    });
    // Depends on `quill` too, so an editor that is created later also gets the current state.
    effect(() => this.quill()?.enable(!this.isDisabled()));
  }

  /** Loads the editor separately, so that the page doesn't wait for it. */
  protected load(): void {
    this.hasFailed.set(false);
    lazy(import('./rich-text-area.component')).then(
      ({ BrioRichTextAreaComponent: area }) => this.areaComponent.set(area),
      () => this.hasFailed.set(true),
    );
  }

  /**
   * An arrow function, since it is passed on as an input and must keep its `this`.
   */
  private readonly startEditor = (editor: RichTextEditor): void => {
    const { quill, markupOf } = editor;
    const { root } = quill;
    this.editor = editor;
    root.classList.add('rich-text');
    root.id = this.id;
    const attributes = { role: 'textbox', 'aria-multiline': 'true', 'aria-labelledby': `${this.id}-label` };
    for (const [name, value] of Object.entries(attributes)) root.setAttribute(name, value);
    root.setAttribute('aria-describedby', `${this.id}-message`);
    // Also fires when just the cursor moves. Without focus there is no range, and the last formats
    // stay, so the toolbar doesn't flicker when it is clicked.
    quill.on('editor-change', () => {
      const range = quill.getSelection();
      if (range) this.formats.set(quill.getFormat(range));
    });
    // `setContents` in `show` reports the source "api", so displaying a value doesn't count as an
    // edit.
    quill.on('text-change', (_change, _before, source) => {
      if (source !== 'user') return;
      // Must come before `enter`: the effect then finds the value equal to `shownMarkup` and
      // leaves content and cursor alone.
      this.shownMarkup = markupOf(quill);
      this.enter(this.shownMarkup);
    });
    root.addEventListener('blur', () => this.touched());
    // A new editor is empty. If the markup of the previous one were still noted here, an unchanged
    // value would look as if it were already shown, and the editor would stay blank.
    this.shownMarkup = '';
    // Comes last, because it triggers the effects, which rely on `editor` and `shownMarkup`.
    this.quill.set(quill);
  };

  /**
   * A missing format counts as false, so an option with the value false is active where nothing is
   * set: `(undefined ?? false) === false`. For a link, any address will do.
   */
  protected isActive({ format, action }: RichTextTool, value: unknown): boolean {
    if (action === 'source') return this.isSourceShown();
    const current = format && this.formats()[format];
    return action === 'link' ? !!current : !!format && (current ?? false) === value;
  }

  protected apply(tool: RichTextTool): void {
    const quill = this.quill();
    if (tool.action === 'source') return this.toggleSource();
    if (!quill) return;
    // Pressing an active tool passes false, which removes the format: "bullet" becomes false in a
    // bulleted list, and replaces "ordered" in a numbered one.
    if (tool.format && !tool.action) return this.format(tool.format, !this.isActive(tool, tool.value) && tool.value);
    const { index, length } = quill.getSelection(true);
    if (tool.action === 'undo') quill.history.undo();
    if (tool.action === 'redo') quill.history.redo();
    if (tool.action === 'clear') quill.removeFormat(index, length, 'user');
    if (tool.action === 'rule') {
      // A rule has length 1, so the cursor lands right behind it. Selected text is kept, as the
      // rule goes in front of it.
      quill.insertEmbed(index, 'rule', true, 'user');
      quill.setSelection(index + 1);
    }
    if (tool.action === 'link') this.askForLink(quill);
  }

  protected format(name: string, value: unknown): void {
    this.quill()?.focus();
    this.quill()?.format(name, value, 'user');
  }

  protected choose(name: string, value: unknown): void {
    this.format(name, value);
    // The closing menu returns the focus to its button first.
    queueMicrotask(() => this.quill()?.focus());
  }

  protected enterSource(source: string): void {
    this.enter(source.replace(/<iframe\b[^>]*>([\s\S]*?<\/iframe>)?/gi, ''));
  }

  private toggleSource(): void {
    // Without an editor the effects do nothing, and `apply` ignores all tools but the source view.
    this.quill.set(undefined);
    this.isSourceShown.update((isOpen) => !isOpen);
  }

  private show(quill: Quill, value: string): void {
    // Notes the value as it was given, not as `markupOf` would write it, so that merely showing a
    // letter doesn't change it.
    this.shownMarkup = value;
    quill.setContents(this.editor!.contentsOf(quill, value));
    // Lets the user continue at the end.
    if (quill.hasFocus()) quill.setSelection(quill.getLength());
  }

  private askForLink(quill: Quill): void {
    // Remembered here, because the dialog takes the focus away from the editor.
    const range = quill.getSelection(true);
    const address = `${quill.getFormat(range)['link'] ?? ''}`;
    this.panels
      .openDialog<BrioRichTextLinkComponent, string>(async () => BrioRichTextLinkComponent, { inputs: { address } })
      .closed.subscribe((target) => {
        // Undefined means that the dialog was closed without an answer. An empty text is an
        // answer: for selected text it becomes false below and removes the link.
        if (target === undefined) return undefined;
        quill.setSelection(range);
        if (range.length || address) return quill.format('link', target || false, 'user');
        // With nothing selected and no link at the cursor, the address itself becomes the text. At
        // index 5, an address of 12 characters leaves the cursor at 17.
        quill.insertText(range.index, target, 'link', target, 'user');
        return quill.setSelection(range.index + target.length);
      });
  }
}
